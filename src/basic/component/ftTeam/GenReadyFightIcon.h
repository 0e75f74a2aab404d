// A general as he stands on a seat of a team: head, quality, level and health. Without a general only its marks show.
// Marks outlast a reset.
#pragma once

#include "basic/component/general/GenIcon.h"

namespace game {

class GenReadyFightIcon final : public PooledDisplay<GenReadyFightIcon>
{
public:
    static constexpr auto NAME = "GenReadyFightIcon";

    void resetGenReadyFightIcon(const rt::Ref<General>& general, int sizeType, bool showName = false);
    const rt::Ref<General>& general() const { return icon_->general(); }

    void addExtText(const rt::Key& style, const std::string& text, int variant = 0);
    void dltExtText() { extText_->removeAll(); }
    void addArrow(bool upArrow, bool downArrow); // this seat makes him stronger, or weaker

    double width() const override { return side_; }
    double height() const override { return side_; }

protected:
    void initUiFun() override;
    void disposeUiFun() override { icon_.reset(); }

private:
    void drawOver(const General& general, bool showName);

    double side_ = 0;
    rt::Borrowed<GenIcon> icon_ = GenIcon::borrow();
    const rt::Ref<rt::Sprite> figures_ = rt::make<rt::Sprite>(), extText_ = rt::make<rt::Sprite>(),
                              arrows_ = rt::make<rt::Sprite>();
};

} // namespace game
