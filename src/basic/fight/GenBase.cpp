/*
 * Puts a general's figure together and keeps its parts in step. setData or setGeneral chooses the
 * general and load asks for the body; when that is there, ParseResourcePlayOK sets size and aura
 * and has the horse fetched, and mount seats him on it. From then on horse_ decides where place,
 * angle and scale go. PlayAction passes an action to soldiers, horse and body and gathers its
 * sounds, which Update plays frame by frame. Release gives everything back, and later steps check
 * release_ because they may come after it.
 */
#include "basic/fight/GenBase.h"

#include "basic/fight/EffectTagCache.h"
#include "basic/fight/FightClassData.h"
#include "basic/fight/manager/MHTextureManager.h"
#include "basic/language/TalkText.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using rt::Value;
using world::ActionPlay;

constexpr auto nobody = "没有提供武将数据", womanReplaced = "gm1060", saddle = "Bone_Saddle";
constexpr double secretarySize = 0.9, transformedSize = 1.08, horseSize = 0.8, sizeAmongSoldiers = 0.6;
constexpr double horseKeepTime = 100000;

// What a fight's record calls so, a general's view looks for in a record of its own.
struct Renamed
{
    const char *from, *to, *field;
};
// A "mhTimes" of 2, for example, becomes "mh": {"times": 2}.
constexpr Renamed renamed[] = {
    {"mainWpnPropId", "mainWpn", "id"}, {"extWpnPropId", "extWpn", "id"}, {"mhTimes", "mh", "times"}};

} // namespace

GenBase::GenBase()
{
    static int count = 0;
    // Besides naming the figure, this id is the name under which his view is borrowed or cloned
    // and his frame task is registered.
    id = rt::textOf(NAME, count++);
}

GenBase::~GenBase() { GenBase::Release(0); }

void GenBase::Release(double resourceKeepTime)
{
    if (release_) return;
    setAutoUpdate(false);
    disposeBing();
    baseParticles_.clear();
    sounds_.clear();
    if (extWeapon_) std::exchange(extWeapon_, nullptr)->Release(0);
    // A view borrowed by setData goes back through ownView_; a clone that setGeneral took from
    // UGenList has to be returned there.
    if (!ownView_ && general_) UGenList::instance().disposeGeneral(NAME, general_);
    general_ = nullptr;
    ownView_.reset();
    genData_ = startData_ = {};
    horse_ = nullptr;
    // comingHorse_ goes on holding the horse after mounting, so this covers a horse that is still
    // loading as well as one that is ridden. The body hangs from the saddle, so it is released
    // first and the horse after it.
    const auto steed = std::exchange(comingHorse_, nullptr);
    DisplayObject::Release(resourceKeepTime);
    if (steed) steed->Release(horseKeepTime);
}

// --- Who he is

void GenBase::setData(const Value& genData, const Value& startData)
{
    if (genData.isNothing()) throw rt::Error(nobody);
    genData_ = genData;
    startData_ = startData.orElse(genData);
    ownView_ = General::borrow(id);
    general_ = ownView_.ref();
    // showRecord reads genData_, startData_ and general_, so all three must be set by now.
    showRecord(startData_);
    periodIndex_ = rt::toInt(startData_["periodIndex"]);
    load();
}

// The weapons and transformation are taken from startData_ whichever record is shown, and are
// written into that record itself. Empty or zero values are left out.
void GenBase::showRecord(const Value& record)
{
    for (const auto& [from, to, field] : renamed)
        if (startData_[from].truthy()) record.set(to, rt::record({{field, startData_[from]}}));
    general_->resetGeneral(genId(), record);
}

void GenBase::setGeneral(const rt::Ref<General>& general)
{
    if (!general) throw rt::Error(nobody);
    general_ = UGenList::instance().getGenClone(id, general);
    periodIndex_ = general_->genPeriod().periodIndex();
    load();
}

std::string GenBase::getGenModelId(const General& general)
{
    // Both switches must be on for a woman's own model; with either off she gets the replacement.
    const bool isAllowed = canWomen && ConFightBase::instance().atStart().canWomen;
    return general.isFemale() && !isAllowed ? womanReplaced : general.modelId();
}

// The key names no file: figures of one key share what was loaded first.
void GenBase::load()
{
    auto& worn = general_->genEquList();
    // An unarmed general falls back to the empty weapon, because the descriptor and the key below
    // both need a type.
    const auto weapon = worn.mainWpn() ? worn.mainWpn() : worn.emptyDefWpn();
    loadParam = rt::record({{"data", FightClassData::getClassData(getGenModelId(*general_), *weapon)}});
    SetURL(rt::textOf(general_->moduleUrl(), weapon->equType()));
}

void GenBase::ParseResourcePlayOK()
{
    if (general_) {
        const auto& settings = ConFightBase::instance();
        // Size is worked out afresh at each load, so nothing piles up. A secretary with 1.2 in the
        // table who is transformed gets 0.9 * 1.2 * 1.08 = 1.1664.
        size_ = general_->isSecretary() ? secretarySize : 1;
        size_ *= rt::toNumber(settings.getModleScaleData()[general_->id()].orFalsy(1));
        baseParticles_.clear();
        if (isMH()) {
            size_ *= transformedSize;
            if (const auto texture = MHTextureManager::getMHTexture(general_)) skin.SetTexture(texture, "body");
            addBaseParticle(rt::record({{"name", general_->isSecretary() ? "qmlz256" : "qmlz257"}}), "pointer");
        }
        applyScale();
        for (const auto& particle : settings.getPeriodParticle(periodIndex_, general_->roleType()).items())
            addBaseParticle(particle, rt::toText(particle["contain"].orFalsy("pointer")));
    }
    DisplayObject::ParseResourcePlayOK();
    if (fightingHorse()) DelayCall::addFrameEvtFun("Horseman", rt::handler(this, &GenBase::initHorse), 1, 1);
}

// --- Place and look

void GenBase::setVisible(bool visible)
{
    DisplayObject::setVisible(visible);
    if (horse_) horse_->setVisible(visible);
    // Repeats the present wish for the aura, so that it is combined with the new visibility.
    setAuraShown(isAuraShown_);
}

void GenBase::setAlpha(double alpha)
{
    DisplayObject::setAlpha(alpha);
    for (const auto& part : {horse_, extWeapon_})
        if (part) part->setAlpha(alpha);
}

void GenBase::setExtScale(double scale)
{
    extScale_ = scale;
    applyScale();
}

void GenBase::applyScale()
{
    // Once he rides, the outer scale goes to the horse alone, since the body in its saddle would
    // otherwise be scaled twice. With size_ 1.08 and extScale_ 0.6 he is 0.648 on foot; mounted,
    // the horse is 0.48 and his own scale stays 1.08.
    const double own = horse_ ? size_ : size_ * extScale_, ridden = horseSize * extScale_;
    setScale(own, own, own);
    if (horse_) horse_->setScale(ridden, ridden, ridden);
}

// --- Actions

bool GenBase::PlayAction(const std::string& action, const ActionPlay& how)
{
    const std::string asked = action; // which may be the name of the present one
    // The soldiers get the action even if the body then refuses it.
    bingPlayAction(asked, how.angle);
    if (!(horse_ ? playMounted(asked, how) : DisplayObject::PlayAction(replacementOf(asked), how))) return false;
    // No frame is -1, so a sound with delay 0 is played even if the new action starts at the frame
    // where the old one stood.
    soundedFrame_ = -1;
    sounds_.clear();
    if (how.effect)
        sounds_ = EffectTagCache::entriesFor(soundConfig, this->action(), totalData()["main"],
                                             [](const Value& entry) { return !entry["type"].truthy(); });
    return true;
}

// A horse that lacks the action stands meanwhile, and the rider tells of the end.
bool GenBase::playMounted(const std::string& action, const ActionPlay& how)
{
    ridden_ = action;
    auto ofRider = how;
    // He turns with the horse under him, so his own angle stays 0.
    ofRider.angle = 0;
    if (horse_->HasAction(action)) {
        auto ofHorse = how;
        // Only one of the two may report the end, or the caller would hear of it twice.
        ofRider.callback = {};
        if (how.callback)
            ofHorse.callback =
                rt::handler(this, [this, told = how.callback](DisplayObject&, const std::string& name, int angle,
                                                              int frame) { told(*this, name, angle, frame); });
        horse_->PlayAction(action, ofHorse);
    } else {
        horse_->PlayAction(ACTION_READY, {.angle = how.angle});
    }
    return DisplayObject::PlayAction(action + HORSEOVER, ofRider);
}

std::string GenBase::replacementOf(const std::string& action) const
{
    if (!general_) return action;
    // Without an entry, or if the body lacks the clip that the entry names, the asked action
    // stays. Mounted actions do not pass through here.
    auto other = actionConfig[general_->id()][action][totalData()["main"]["equType"]].text();
    return HasAction(other) ? other : action;
}

int GenBase::Update()
{
    // A callback during the update may drop the last outside reference to this figure; this one
    // keeps it alive until the return. The copy of horse_ below does the same for the horse.
    const rt::Ref<GenBase> alive(this);
    if (const auto steed = horse_) {
        steed->isUpdate = false;
        steed->Update();
    }
    if (squad_) squad_->update(bingUpdate);
    playSounds();
    return DisplayObject::Update();
}

void GenBase::playSounds()
{
    const int frame = rt::toInt(currentFrame());
    // Several updates may fall within one frame: after 4.2, a call at 4.7 is still frame 4 and
    // plays nothing again.
    if (std::exchange(soundedFrame_, frame) == frame) return; // an action that has ended stays at its last frame
    for (const auto& entry : sounds_) {
        if (rt::toInt(entry["delay"]) != frame) continue;
        auto sound = entry["sound"].text();
        // "talk.abc" is no sound itself: TalkText is asked for "abc" in the voice of this general.
        if (constexpr std::string_view spoken = "talk."; sound.starts_with(spoken))
            sound = TalkText::getLanguage(sound.substr(spoken.size()), "0", general_);
        // Missing factors count as 1; an entry of 0.5 with a change of 0.4 is played at 0.2.
        const double volume = rt::finiteOr(entry["volume"], 1) * rt::finiteOr(soundVolChange[action()], 1);
        SoundManager::instance().PlaySound(sound, {.loops = rt::toInt(entry["loop"].orElse(1)), .volume = volume});
    }
}

void GenBase::setAutoUpdate(bool isOn)
{
    // The old task is removed first, so switching on twice leaves only one.
    DelayCall::dlt(std::exchange(autoKey_, 0));
    if (isOn) autoKey_ = DelayCall::addFrameEvtFun(id, rt::handler(this, &GenBase::updateItself));
}

void GenBase::updateItself()
{
    // The task stays registered while stopped, so startUpdate needs nothing but the flag.
    if (isStopped_) return;
    isUpdate = false;
    Update();
}

// --- The horse

void GenBase::initHorse()
{
    // By the time this runs he may have been released. A horse is fetched only once, and only if
    // the body has a mounted clip for standing.
    if (release_ || comingHorse_ || !HasAction(rt::textOf(ACTION_READY, HORSEOVER))) return;
    comingHorse_ = rt::make<DisplayObject>();
    comingHorse_->id = id + "_horseRun_ma"; // two loads of one id would cancel each other
    if (auto* parent = pointer()->parent()) comingHorse_->SetParentContain(rt::Ref(parent));
    comingHorse_->shadowScaleFix = 1;
    comingHorse_->setUseShadow(SHADOW_PLANE);
    comingHorse_->addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, &GenBase::mount));
    comingHorse_->SetURL(HORSE_MODEL);
}

void GenBase::mount()
{
    const auto seat = comingHorse_->carried.GetSkeletonPoseSprite(saddle);
    // Without a saddle he stays on foot. comingHorse_ remains set, so no second attempt follows.
    if (!seat) return comingHorse_->setVisible(false);
    if (horseType == 1) comingHorse_->skin.SetOneTextureByName("PIC1.PNG", {}, -1);
    comingHorse_->moveTo(position());
    comingHorse_->setVisible(visible());
    // Place, visibility and angle are read before horse_ is set; afterwards the angle and the
    // coordinates would be the horse's.
    const double facing = angle();
    const std::string doing = HasAction(action() + HORSEOVER) ? action() : ACTION_READY;

    setUseShadow(SHADOW_NONE);
    // His own place within the saddle is zeroed while the setters still reach the body. After
    // horse_ is set they would move the horse.
    moveTo({});
    SetParentContain(seat);
    horse_ = comingHorse_;
    applyScale();
    // Starts the pair together, with the clip for standing if the body has no mounted form of what
    // he was doing.
    PlayAction(doing, {.angle = facing, .forcePlay = true, .times = animationPlayTimesMax});
}

// --- Soldiers

void GenBase::showBing()
{
    if (release_) return;
    // The squad is made once and shown again after hideBing; only disposeBing makes the next call
    // build a new one.
    if (!squad_) squad_ = rt::make<Squad>(*this, rt::Ref(downContain()->parent()), widththSc);
    // With widththSc 1.5 he stands at 0.6 * 1.5 = 0.9 of his own size.
    setExtScale(sizeAmongSoldiers * widththSc);
    squad_->setVisible(true);
}

void GenBase::hideBing() const
{
    if (squad_) squad_->setVisible(false);
}

void GenBase::bingPlayAction(const std::string& action, double angle) const
{
    if (squad_) squad_->playAction(action, angle);
}

void GenBase::setBingHpScale(double share) const
{
    if (squad_) squad_->setHpScale(share, angle(), bingUpdate);
}

// --- The aura

void GenBase::addBaseParticle(const Value& particle, const std::string& contain)
{
    const auto container = carried.GetSkeletonPoseSprite(contain);
    // A model without this joint simply goes without the effect.
    if (!container) return;
    baseParticles_.emplace_back(particle, container, this).setVisible(isAuraShown_ && visible());
}

void GenBase::setAuraShown(bool isShown)
{
    // The wish is kept apart from the visibility of the figure, so an aura hidden on purpose stays
    // hidden when he reappears.
    isAuraShown_ = isShown;
    for (const auto& particle : baseParticles_)
        particle.setVisible(isShown && visible());
}

// --- The bow. Enemies whom a table makes carry one without owning it.

void GenBase::setExtWeapon(bool isArcher)
{
    // The first bow stays until Release; later calls change nothing.
    if (extWeapon_ || !general_) return;
    const auto piece = general_->genEquList().extWpn();
    const auto hand = isArcher || piece || genData_.hasBow()
                          ? carried.GetSkeletonPoseSprite(FightClassData::extWeaponSkeleton)
                          : nullptr;
    if (!hand) return;
    extWeapon_ = FightClassData::getDisByProp(piece.get());
    extWeapon_->SetParentContain(hand);
}

void GenBase::takeBow(bool isTaken)
{
    // The bow is made on first use, even for one who owns none, and only then can it be shown
    // below.
    if (isTaken) setExtWeapon(true);
    carried.setWeapListVisible(!isTaken);
    if (extWeapon_) extWeapon_->setVisible(isTaken);
}

} // namespace game
