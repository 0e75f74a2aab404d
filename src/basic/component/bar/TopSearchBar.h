// The line under the top bar in which the player types what he looks for.
//
//     search_ = keep(TopSearchBar::borrow());
//     search_->resetTopSearchBar(rt::handler(this, &Roster::search), rt::handler(this, &Roster::endSearch));
//
// Its button and the Enter key hand over the text without blanks, unless nothing is left of it.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "basic/component/text/TextBox.h"

namespace game {

class TopSearchBar final : public PooledDisplay<TopSearchBar>
{
public:
    static constexpr auto NAME = "TopSearchBar", BTN_SEARCH_KEY = "btn_Search", BTN_CANCEL_KEY = "btn_cancel";

    // Each time with an empty line, in which he can type at once.
    void resetTopSearchBar(const rt::Handler<void(const std::string& text)>& search, const rt::Handler<void()>& cancel);

    double width() const override;
    double height() const override;

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    void onButton(ButtonBase& button);
    void search();

    rt::Handler<void(const std::string&)> search_;
    rt::Handler<void()> cancel_;
    rt::Borrowed<QmImage> strip_;
    rt::Borrowed<QmBtnList> buttons_;
    rt::Borrowed<TextBox> box_;
};

} // namespace game
