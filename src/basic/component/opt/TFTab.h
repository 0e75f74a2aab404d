// One tab of a TabTFOptions: a paper slip with a word. The chosen one is lighter, and underlined in vermilion.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledDisplay.h"

namespace game {

class TFTab final : public PooledDisplay<TFTab>
{
public:
    static constexpr auto NAME = "TFTab";
    using Tap = rt::Handler<void(TFTab& tab)>;

    // Scripts and guides find it as "extKey_tab0" and so on. Size type 1 is the narrower one.
    void resetTFTab(int index, std::string_view name, bool isSelected, const Tap& tap, std::string_view extKey = {},
                    int tabSizeType = 0);
    int tabIndex() const { return index_; }
    bool selected() const { return isSelected_; }
    void setSelected(bool isSelected);

    double width() const override { return width_; }
    double height() const override;

protected:
    void initUiFun() override;
    void disposeUiFun() override;

private:
    void onTouch(const rt::Key& key, const rt::Key& type);

    int index_ = 0;
    bool isSelected_ = false;
    double width_ = 0;
    Tap tap_;
    rt::Borrowed<QmImage> slip_, underline_;
    rt::Borrowed<QmTextfield> word_;
};

} // namespace game
