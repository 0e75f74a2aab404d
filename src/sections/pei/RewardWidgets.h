// The small things of which the windows of recharge and of the daily rewards are made.
#pragma once

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "component/UiBaseConfig.h"
#include "utils/user/RootKey.h"

namespace game {

// Variants of the text styles.
struct OnLacquer
{
    static constexpr int CREAM = 0, PALE = 2, GOLD = 3, FAINT = 4;
};
struct OnPaper
{
    static constexpr int BLACK = 0, BROWN = 2, WINE = 3, GREY = 4;
};

// --- Each puts what it makes on a sprite, with which it ends.
// One line in the middle of a box, or at its left; smaller where it would not fit.
rt::Ref<QmTextfield> addLine(rt::Sprite& to, const rt::Key& style, std::string_view text, const rt::Rect& box,
                             int variant = 0);
rt::Ref<QmTextfield> addLeftLine(rt::Sprite& to, const rt::Key& style, std::string_view text, const rt::Rect& box,
                                 int variant = 0);
// As many lines as it needs, from the top of the box.
rt::Ref<QmTextfield> addParagraph(rt::Sprite& to, const rt::Key& style, std::string_view text, const rt::Rect& box,
                                  int variant = 0, std::string_view align = "left");

// In the middle of a box. Without a handler it cannot be pressed.
rt::Borrowed<QmButton> borrowButton(rt::Sprite& to, const rt::Key& style, std::string_view extKey,
                                    std::string_view text, const rt::Rect& box, const rt::Handler<void()>& clicked,
                                    int colour = QmBtnPm::COLOR_RED);

// A few rewards side by side, in any size. A tap on one tells more of it.
class RewardStrip final : public rt::Sprite
{
public:
    static constexpr auto NAME = "RewardStrip";

    RewardStrip(const rt::Value& rewards, int sizeType);
    static rt::Ref<RewardStrip> ofId(const rt::Value& rwdId, int sizeType);

    double width() const override { return icons_.empty() ? 0 : boxOf(*icons_.back()).right(); }
    double height() const override { return icons_.empty() ? 0 : icons_.back()->height(); }

private:
    std::vector<rt::Borrowed<ObjIcon>> icons_;
};

} // namespace game
