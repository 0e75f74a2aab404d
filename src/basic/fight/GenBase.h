// The figure of a general: his model with the clips of his weapon, and his horse, soldiers, bow, aura and sounds.
//
//     figure_ = rt::make<GenBase>();
//     figure_->SetParentContain(podium_);
//     figure_->setGeneral(general);
//     figure_->setAutoUpdate(true);
//
// The horse comes a frame after the model. From then on place, facing and the end of an action are the horse's.
#pragma once

#include "basic/fight/OwnParticle.h"
#include "basic/fight/Squad.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/records/FighterRecord.h"

namespace game {

class GenBase : public world::DisplayObject
{
public:
    static constexpr auto NAME = "GenBase";
    static constexpr auto HORSEOVER = "_fightHorse"; // behind the names of a rider's actions
    static constexpr auto HORSE_MODEL = "fight/role/hongma";
    static inline rt::Value actionConfig; // by general, action and type of weapon: what he plays in its place
    static inline rt::Value soundConfig;  // by action, as EffectTagCache reads it: {sound, delay, loop, volume}
    static inline bool canWomen = true;

    GenBase();
    ~GenBase() override;
    void Release(double resourceKeepTime) override;

    // --- Who he is. Both throw without one.
    virtual void setData(const rt::Value& genData, const rt::Value& startData); // his records in a fight
    void setGeneral(const rt::Ref<General>& general);
    static std::string getGenModelId(const General& general);

    const rt::Ref<General>& curGeneral() const { return general_; }
    const rules::FighterRecord& curGenData() const { return genData_; }
    const rules::FighterRecord& curStartData() const { return startData_; }
    std::string genId() const { return textOrEmpty(genData_["id"]); }
    bool isMH() const { return general_ && general_->mhTimes() > 0; }
    bool fightingHorse() const { return general_ && general_->fightingHorse(); }

    // --- Place and look
    double x() const override { return horse_ ? horse_->x() : DisplayObject::x(); }
    double y() const override { return horse_ ? horse_->y() : DisplayObject::y(); }
    double z() const override { return horse_ ? horse_->z() : DisplayObject::z(); }
    void setX(double x) override { horse_ ? horse_->setX(x) : DisplayObject::setX(x); }
    void setY(double y) override { horse_ ? horse_->setY(y) : DisplayObject::setY(y); }
    void setZ(double z) override { horse_ ? horse_->setZ(z) : DisplayObject::setZ(z); }
    int angle() const override { return horse_ ? horse_->angle() : DisplayObject::angle(); }
    void setVisible(bool visible) override;
    void setAlpha(double alpha) override;
    double extScale() const { return extScale_; } // on top of his own size
    void setExtScale(double scale);
    const rt::Ref<Container>& downContain() const { return horse_ ? horse_->shadowContain() : shadowContain(); }
    int lifeBarExtY() const { return horse_ ? 260 : 220; } // the height of what stands above his head

    // --- Actions
    bool PlayAction(const std::string& action, const world::ActionPlay& how = {}) override;
    const std::string& realAction() const { return horse_ ? ridden_ : action(); } // as it was asked for
    int Update() override;
    rt::Value soundVolChange; // by action: a factor

    bool autoUpdate() const { return autoKey_; } // else his owner calls Update
    void setAutoUpdate(bool isOn);
    void stopUpdate() { isStopped_ = true; }
    void startUpdate() { isStopped_ = false; }

    // --- The horse
    int horseType = 0; // 1: of the second colour
    void initHorse();
    const rt::Ref<DisplayObject>& horse() const { return horse_; } // none until he sits on it

    // --- Soldiers
    double widththSc = 1;    // their spread and size
    bool bingUpdate = false; // they act, and are seen to fall
    virtual void showBing();
    void hideBing() const;
    void disposeBing() { squad_ = nullptr; }
    void bingPlayAction(const std::string& action, double angle) const;
    void setBingHpScale(double share) const;
    const rt::Ref<Squad>& squad() const { return squad_; }

    // --- The aura of his period and of his transformation
    void addBaseParticle(const rt::Value& particle, const std::string& contain);
    void hideBaseParticles() { setAuraShown(false); }
    void showBaseParticles() { setAuraShown(true); }

    // --- The bow
    void setExtWeapon(bool isArcher = false); // an archer gets the usual one, if he owns none
    bool hasExtWeapon() const { return bool(extWeapon_); }
    void takeBow(bool isTaken); // else he holds what he fights with

protected:
    void ParseResourcePlayOK() override;
    void showRecord(const rt::Value& record); // in his view, with the weapons that he came with

    rules::FighterRecord genData_, startData_;

private:
    void load();
    void applyScale();
    void setAuraShown(bool isShown);
    void mount();
    bool playMounted(const std::string& action, const world::ActionPlay& how);
    std::string replacementOf(const std::string& action) const;
    void playSounds();
    void updateItself();

    rt::Borrowed<General> ownView_;
    rt::Ref<General> general_;
    int periodIndex_ = 0;
    double size_ = 1, extScale_ = 1;

    rt::Ref<DisplayObject> comingHorse_, horse_, extWeapon_;
    std::string ridden_;
    rt::Ref<Squad> squad_;
    std::vector<OwnParticle> baseParticles_;
    std::vector<rt::Value> sounds_; // of the present action
    int soundedFrame_ = -1;
    DelayCall::Key autoKey_ = 0;
    bool isStopped_ = false, isAuraShown_ = true;
};

} // namespace game
