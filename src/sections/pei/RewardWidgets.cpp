/*
 * Makes the text lines, buttons and rows of rewards that the recharge windows share. The helpers
 * for text and buttons set the content first, then place it, and add it to the given sprite; what
 * they return lets the caller adjust it.
 */
#include "sections/pei/RewardWidgets.h"

#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Taps.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

using rt::Value;

// Shrinks before centring, as the middle depends on the final width.
rt::Ref<QmTextfield> addLine(rt::Sprite& to, const rt::Key& style, std::string_view text, const rt::Rect& box,
                             int variant)
{
    const auto line = makeText(style, text, variant);
    shrinkTo(*line, box.width);
    centreIn(*line, box);
    to.addChild(line);
    return line;
}

// Takes size and height from addLine, then gives up its centred x for the box's left edge.
rt::Ref<QmTextfield> addLeftLine(rt::Sprite& to, const rt::Key& style, std::string_view text, const rt::Rect& box,
                                 int variant)
{
    const auto line = addLine(to, style, text, box, variant);
    line->setX(box.x);
    return line;
}

// Only the width of the box binds the text; its height is not looked at, so long text runs on
// below.
rt::Ref<QmTextfield> addParagraph(rt::Sprite& to, const rt::Key& style, std::string_view text, const rt::Rect& box,
                                  int variant, std::string_view align)
{
    const auto words = makeText(style, text, variant);
    words->setMultiLine(true);
    words->setWidth(box.width);
    words->setHAlign(align);
    words->moveTo(box.x, box.y);
    to.addChild(words);
    return words;
}

rt::Borrowed<QmButton> borrowButton(rt::Sprite& to, const rt::Key& style, std::string_view extKey,
                                    std::string_view text, const rt::Rect& box, const rt::Handler<void()>& clicked,
                                    int colour)
{
    auto button = QmButton::borrow(style, extKey);
    button->setType(colour);
    button->setText(text);
    // An empty handler disables the button, which also keeps the function below from calling it.
    button->setClickEnabled(bool(clicked));
    button->setMouseEvtFun(rt::handler(button.ref().get(), [clicked](ButtonBase&) { clicked(); }));
    centreIn(*button, box);
    to.addChild(button.ref());
    return button;
}

RewardStrip::RewardStrip(const Value& rewards, int sizeType)
{
    for (const Value reward : rewards.items()) {
        // Worked out before the new icon joins icons_, because width() measures to the right edge
        // of the last one.
        const double x = icons_.empty() ? 0 : width() + UiBaseConfig::getIconDis(sizeType);
        const auto icon = icons_.emplace_back(ObjIcon::borrow()).ref();
        icon->resetObjIcon(reward, sizeType);
        icon->setX(x);
        addChild(icon);
        // The reward is copied into the handler, which outlasts the loop. Names count from icon0.
        onTap(*icon, NAME, rt::textOf("icon", icons_.size() - 1), [reward] { ObjIconDetail::open(reward, NAME); });
    }
}

rt::Ref<RewardStrip> RewardStrip::ofId(const Value& rwdId, int sizeType)
{
    return rt::make<RewardStrip>(ConRwdListBase::instance().getPreViewRwdList(textOrEmpty(rwdId)), sizeType);
}

} // namespace game
