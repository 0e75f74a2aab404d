// The head of one of the player's generals among the controls: his place in the order of attack, his chosen skill, and
// above it, after a tap, the list to choose from.
#pragma once

#include "component/base/PooledSprite.h"
#include "sections/fightshowA/role/Fighter.h"

namespace game {

class FightGenIcon final : public PooledSprite<FightGenIcon>
{
public:
    // Modules of touch areas: the head is known by its extKey, a skill as "skill_GENERAL_SKILL".
    static constexpr auto NAME = "FightGenIcon", SKILLS = "SkillButtonList";

    FightGenIcon();
    double width() const override;
    double height() const override;
    double getY() const { return body_->y(); }

    // --- The player
    enum Click
    {
        SELECT,
        CLOSE
    };
    rt::Handler<void(Click)> clicked;
    rt::Handler<void()> touchCallbackFun; // he begins to drag it
    bool clickEnabled = false;

    // --- What it shows
    void resetFightGenIcon(const rt::Ref<Fighter>& fighter, const std::string& extKey); // none: an empty place
    const rt::Ref<Fighter>& nowFighter() const { return fighter_; }
    bool isAlive() const { return fighter_ && fighter_->life; }
    void setOrder(int order);
    void unsetOrder() const { order_->removeAll(); }
    void unsetSkill() const { skill_->removeAll(); }
    void setGray(bool isGray) const { body_->setTint(isGray ? 0x555555 : 0xFFFFFF); }
    void showStateAni();
    void disposeStateAni() const { states_->removeAll(); }

    // --- Marks that move
    void showAni(bool isOn, bool isMyTurn = true); // he attacks
    void showShake() { shakeFrames_ = 8; }
    void showJinengAni() { flashFrames_ = 12; }

    // --- The list
    bool isOpen() const { return list_->childCount() > 0; }
    rt::Rect listBox() const { return isOpen() ? list_->boundsIn(*parent()) : rt::Rect(); }
    void close() const { list_->removeAll(); }
    void refreshDotState(int freeDots);

private:
    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y);
    void showPicture();
    void showSkill() const;
    void showList();
    void choose(int skill);
    void onFrame();

    using Part = const rt::Ref<rt::Sprite>;
    Part body_ = rt::make<rt::Sprite>(), picture_ = rt::make<rt::Sprite>(), skill_ = rt::make<rt::Sprite>(),
         order_ = rt::make<rt::Sprite>(), states_ = rt::make<rt::Sprite>(), list_ = rt::make<rt::Sprite>();
    rt::Ref<QmImage> glow_;

    rt::Ref<Fighter> fighter_;
    std::string extKey_;
    std::optional<rt::Point> pressedAt_; // until it is a drag
    int freeDots_ = std::numeric_limits<int>::max();
    bool attacks_ = false;
    int frame_ = 0, shakeFrames_ = 0, flashFrames_ = 0;
};

} // namespace game
