#include "sections/guide/TouchGuide.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "runtime/value/Json.h"
#include "sections/message/FlyBox.h"
#include "sections/message/Turns.h"
#include "utils/Log.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Guide = TouchGuideManager;

constexpr int answerMs = 300; // so soon one hears and sees what the last tap has brought
constexpr int patienceMs = 10'000;
constexpr int mostStrayTaps = 4; // beside a step that forces nothing: then he is not just curious, but has a plan

// He may come back to these. The next window of another name may be about another city, or about whom to dismiss.
constexpr const char* lasting[]{"worldMap", "Chapter", "DianJiangTai", "GenMainDetailWindow2", "DrugWineEntry"};

rt::Value getGuideArr(const rt::Key& id)
{
    const rt::Value steps = ConBasicPubBase::instance().getBasicGuideKeyVal(id);
    return steps.isArray() ? steps : nullptr;
}

std::string field(const char* name) { return textOrEmpty(Guide::recordParam[name]); }
bool says(const char* name) { return Guide::recordParam[name].truthy(); }

// By another way than the one that he is shown. A step that still waited for him would hold up the story.
bool isTaken(const rt::Value& step)
{
    const auto city = step["siege"].truthy()
                          ? UCityList::instance().getCity(UserData::pveKey(), rules::keyOf(step["cityKey"]))
                          : nullptr;
    return city && city->isUsrMaster();
}

bool isOfTheStep(const rt::Key& key, const rt::Key& module)
{
    return module.text() == field("module") &&
           (says("tongPei") ? TouchObjects::isKeyTongPei(key.text(), field("key")) : key.text() == field("key"));
}

} // namespace

void TouchGuide::enter()
{
    TouchGuideManager::show = rt::handler(this, &TouchGuide::show);
    TouchGuideManager::getGuideArr = rt::handler(&getGuideArr);
    TouchGuideManager::startGuideArr = rt::handler(this, &TouchGuide::start);
    TouchGuideManager::nextStep = rt::handler(this, &TouchGuide::nextStep);
    TouchGuideManager::touchInfo = rt::handler(this, &TouchGuide::touchInfo);
    UserData::addStateChangeHandler(rt::handler(this, &TouchGuide::onState));
}

// --- From step to step

void TouchGuide::show(const rt::Key& id) { start(getGuideArr(id)); }

void TouchGuide::start(const rt::Value& steps)
{
    if (!steps.isArray() || steps.size() == 0) return;
    steps_ = steps.slice(0);
    Guide::isGuide = true;
    if (!std::exchange(isRunning_, true)) {
        eachFrame(rt::handler(this, &TouchGuide::onFrame));
        TouchObjects::registGlobalTouch(rt::handler(this, &TouchGuide::onAnyTouch), NAME);
        atEnd([this] { TouchObjects::deleteGlobalTouch(rt::handler(this, &TouchGuide::onAnyTouch), NAME); });
    }
    nextStep();
}

void TouchGuide::nextStep()
{
    if (!isRunning_) return;
    if (steps_.size() == 0) {
        stop();
        Notice::dispatchEvent(Guide::HIDE_TOUCH_GUIDE);
        return;
    }
    dropPointer();
    step_ = {};
    last_ = std::exchange(Guide::recordParam, steps_.shift());
}

void TouchGuide::stop()
{
    dropPointer();
    endSubscriptions();
    isRunning_ = Guide::isGuide = false;
    Guide::recordParam = nullptr;
}

// Nobody is told: whoever waits for the guide's end would begin the next thing for a player who has gone.
void TouchGuide::onState(UserDataState state)
{
    if (state == UserDataState::LOGOUT) stop();
}

// --- One step

void TouchGuide::onFrame()
{
    if (step_.isDone) nextStep();
    if (!isRunning_) return;
    const rt::Value step = Guide::recordParam;
    // In frames, so that a stall of the game is not counted against the step.
    const int passedMs = int(1000 / rt::App::instance().frameRate());
    const auto current = screen();
    const bool isAnswered = (step_.waitedMs += passedMs) >= answerMs;
    step_.hasTurn = current && (step_.hasTurn || (isAnswered && isTurnOf(Turn::ADVISER)));
    if (step_.hasTurn && !std::exchange(step_.hasBegun, true)) {
        rt::guarded(NAME, [&] { current->resetGuideObj(step); });
        rt::guarded(NAME, [&] { current->moduleDoTimer(step); });
        if (Guide::recordParam != step) return; // the screen had nothing to play
    }

    const bool isSpecial = step_.hasTurn && says("special");
    const auto target = step_.hasTurn && !isSpecial ? targetOn(*current) : std::nullopt;
    if (std::exchange(step_.isTapped, false) && pointer_) { // also one that has led him elsewhere
        pointer_->flash();
        step_.strayTaps += !Guide::isForce;
    }
    point(target);
    Guide::isSpecial = isSpecial;
    Guide::isForce = (target || isSpecial) && says("force");

    // A talk or a film he may read for as long as he likes. Whoever goes elsewhere finds the step when he is back.
    if (current)
        step_.awayMs = 0;
    else if (!isTalkOpen())
        step_.awayMs += passedMs;
    const bool wasHere = std::exchange(Guide::isGuide, step_.awayMs < patienceMs);
    if (wasHere && !Guide::isGuide) {
        Notice::dispatchEvent(Guide::HIDE_TOUCH_GUIDE); // another may begin here
        return;
    }
    const bool isMissing = step_.hasTurn && !target && !isSpecial && !isTalkOpen();
    step_.missingMs = isMissing ? step_.missingMs + passedMs : 0;
    const bool isGivenUp = step_.missingMs >= patienceMs || step_.strayTaps >= mostStrayTaps || isTaken(step);
    if (!isGivenUp && !isClosed()) return;
    if (!isGivenUp && last_["cityKey"].truthy()) { // he has only looked at that city, and is shown it once more
        steps_.insert(0, step);
        steps_.insert(0, last_);
    } else {
        steps_.clear();
    }
    nextStep();
}

rt::Ref<Section> TouchGuide::screen() const
{
    const auto current = Sections::nearActSection();
    if (!current || !Guide::isFor(current->name().text())) return nullptr;
    // They lead through his own land, and the shared world shows on the same screen.
    const bool isElsewhere = Guide::isFor("worldMap") && UserData::getCurAreaKey() != UserData::pveKey();
    return isElsewhere ? nullptr : current;
}

bool TouchGuide::isClosed()
{
    const bool isOpen =
        std::ranges::any_of(lasting, &Guide::isFor) || Sections::getSectionFromSecList(field("actMode"));
    return std::exchange(step_.wasOpen, isOpen) && !isOpen;
}

// None that the player could not tap.
std::optional<rt::Rect> TouchGuide::targetOn(Section& screen) const
{
    auto target = rt::guarded(NAME, [&] { return screen.getGuideRect(Guide::recordParam); });
    if (!target) {
        const auto areas = TouchObjects::areas();
        const auto area = std::ranges::find_if(
            areas, [](const auto& one) { return isOfTheStep(one->key, one->module) && TouchObjects::whereToTap(one); });
        if (area == areas.end()) return {};
        target = TouchObjects::boxOf(**area);
    }
    const rt::Rect stage{0, 0, UiBaseConfig::stageW(), UiBaseConfig::stageH()};
    return stage.contains(target->x + target->width / 2, target->y + target->height / 2) ? target : std::nullopt;
}

void TouchGuide::point(const std::optional<rt::Rect>& target)
{
    if (!target) return dropPointer();
    if (!pointer_) {
        pointer_ = rt::make<GuidePointer>(says("text") ? say(field("text")) : "");
        View::getContainByKey("topSprite")->addChild(pointer_);
    }
    pointer_->pointAt(*target);
    Guide::pointsAt = rt::Point{target->x + target->width / 2, target->y + target->height / 2};
}

void TouchGuide::dropPointer()
{
    if (pointer_) std::exchange(pointer_, nullptr)->dispose();
    Guide::pointsAt.reset();
    Guide::isForce = Guide::isSpecial = false;
}

// --- Touches

// The step ends with the next frame, when the click has been delivered.
bool TouchGuide::touchInfo(const rt::Key& key, const rt::Key& module, int x, int y)
{
    const auto current = screen();
    if (!current) return true; // a box may have come up since the last frame
    if (isOfTheStep(key, module) && current->isGuideTouch(x, y, Guide::recordParam)) {
        step_.isDone = !says("special");
        return true;
    }
    if (Guide::isSpecial && !FlyBox::instance().isFlying()) FlyBox::addFlyMsg(say(field("text")), NAME);
    if (Log::run) // for who writes a guide
        Log::print(NAME, rt::textOf("not expected: ", module.text(), "::", key.text(), " ",
                                    rt::json::write(current->getGuidePar(key, module, x, y).orElse(nullptr))));
    return false;
}

void TouchGuide::onAnyTouch(const rt::Key&, const rt::Key& type)
{
    step_.isTapped |= pointer_ && type == TouchType::CLICK;
}

} // namespace game
