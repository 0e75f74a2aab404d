#include "core/Sections.h"

#include "basic/GameShell.h"
#include "component/sections/SecMainSprite.h"
#include "core/SecResPreparing.h"
#include "core/SectionQueue.h"
#include "utils/ApplicationState.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/events/KeptPlace.h"
#include "utils/sound/ModuleSoundManager.h"
#include "utils/text/InputText.h"

#include <set>

namespace game {

const rt::Key Sections::NAME{"Sections"};
const rt::Key Sections::NEXT_MOD_OPEN{"nextModOpen"};
const rt::Key Sections::SECTION_ACTIVE{"SECTION_ACTIVE"};
const rt::Key Sections::SECTION_UNACTIVE{"SECTION_UNACTIVE"};
const rt::Key Sections::SECTIONS_CHANGED{"SECTIONS_CHANGED"};

namespace {

using SectionRef = rt::Ref<Section>;
using RequestRef = SectionQueue::RequestRef;

struct Entry // one opening of a screen
{
    SectionRef section;
    rt::Value actPar;
    int serial = 0; // by which it is found again after a hook, which may have changed the stack in any way
};

// What is in progress while the manager calls a hook of a screen. The hook may open and close others only as far as
// this allows.
enum class Transition
{
    NONE,
    CHANGE,  // a screen opens or closes: no other can do either
    RESTART, // the top starts again: it may open others above itself, but nothing beneath it starts
    CLEARING // the whole stack goes: nothing starts again, and nobody is told before the end
};

struct State
{
    std::array<SecContain, sectionTypes> layers;
    std::vector<SectionRef> registry;

    std::vector<Entry> stack, prepared; // the top is the last
    SectionRef current;                 // the stack's top, or none while it has still to start again
    Transition transition = Transition::NONE;
    int serials = 0;

    SectionQueue queue;
    bool isQueuesTurn = false; // again in this frame, since a screen has closed

    SectionRef announced; // the current one as everybody was told
    bool isNewsDue = false;

    DelayCall::Key frameKey = 0;
    std::set<std::string> missing; // screens that were asked for in vain
};

State& state()
{
    static auto& one = *new State;
    return one;
}

class During // a transition. What it interrupts goes on afterwards.
{
public:
    explicit During(Transition transition) : interrupted_(std::exchange(state().transition, transition)) {}
    ~During() { state().transition = interrupted_; }

private:
    const Transition interrupted_;
};

// --- Hooks of screens. An error in one of them stays with that screen.

template <class Hook, class... Args>
bool agrees(const SectionRef& section, Hook hook, const Args&... args)
{
    return rt::guarded(section->name().text(), [&] { return std::invoke(hook, *section, args...); }, true);
}

void handBack(const SectionRef& section, const rt::Value& actPar)
{
    if (section && !actPar.isNothing()) rt::guarded(section->name().text(), [&] { section->disActPar(actPar); });
}

void becomeCurrent(const SectionRef& section)
{
    state().current = section;
    rt::guarded(section->name().text(), [&] { section->initComplete(); });
}

// --- The stack

std::vector<rt::Key> openNames()
{
    std::vector<rt::Key> names;
    for (const Entry& entry : state().stack)
        names.push_back(entry.section->name());
    return names;
}

void push(const SectionRef& section, const rt::Value& actPar)
{
    if (!section->onlyTells()) KeptPlace::rowEnded(); // else a second quick tap would answer a question unread
    KeptPlace::screenOpened();
    state().stack.push_back({section, actPar, ++state().serials});
    becomeCurrent(section);
    Notice::dispatchEvent(Sections::SECTION_ACTIVE, section->name());
}

void replaceTopPar(const rt::Value& actPar)
{
    const rt::Value old = std::exchange(state().stack.back().actPar, actPar);
    if (old != actPar) handBack(state().stack.back().section, old);
}

// Takes an entry off the stack, unless a hook has done so already.
void remove(const Entry& entry)
{
    auto& all = state();
    if (!std::erase_if(all.stack, [&](const Entry& other) { return other.serial == entry.serial; })) return;
    KeptPlace::screenClosed();
    if (entry.section->type() < SectionType::POPUP) KeptPlace::rowEnded();
    handBack(entry.section, entry.actPar);
    Notice::dispatchEvent(Sections::SECTION_UNACTIVE, entry.section->name());
}

bool restart(const Entry& entry)
{
    const During restarting(Transition::RESTART);
    return entry.section->startSection(entry.actPar, Sections::NAME);
}

// Starts the top again if it has still to. Whoever refuses leaves the stack, and the one beneath has its turn.
void restartTop()
{
    auto& all = state();
    while (all.transition == Transition::NONE && !all.current && !all.stack.empty()) {
        const Entry top = all.stack.back();
        if (restart(top) && std::ranges::count(all.stack, top.serial, &Entry::serial)) {
            if (!all.current) becomeCurrent(top.section); // else it has opened another one above itself
            return;
        }
        top.section->stopSection();
        remove(top);
    }
}

void settle()
{
    if (SecResPreparing::running()) return;
    restartTop();
    Sections::tryDispatchEvt();
}

// --- Opening

enum class Answer
{
    OPENED,
    REFUSED,     // by a screen or a download; it is worth another try
    DOWNLOADING, // its own files first
    DROPPED,     // since another screen opens or closes
    FAILED
};

// Small settings lie above message boxes, and would hide the one that covers them. Their next start brings them back.
void leaveStage(const Section& section)
{
    for (const auto& root : {section.bottomSprite(), section.topSprite()})
        root->removeFromParent();
}

bool isSingle(const SectionRef& section)
{
    const auto* row = SectionRow::find(section->name().text());
    return row && row->isSingle;
}

// It lies directly beneath the current screen, and shows just what is asked for.
bool liesBeneath(const SectionRef& section, const rt::Value& actPar)
{
    const auto& stack = state().stack;
    if (!state().current || stack.size() < 2 || stack[stack.size() - 2].section != section) return false;
    const rt::Value shown = stack[stack.size() - 2].actPar;
    for (const auto& [key, value] : actPar.entries())
        if (shown[key] != value) return false;
    return true;
}

bool start(const SectionRef& section, const SectionQueue::Request& request)
{
    const During opening(Transition::CHANGE);
    Notice::dispatchEvent(Sections::NEXT_MOD_OPEN, request.modName);
    if (section->startSection(request.actPar, request.actParentName, request.how.addParentName)) return true;
    section->stopSection();
    return false;
}

Answer open(const SectionQueue::Request& request)
{
    auto& all = state();
    if (all.transition == Transition::CHANGE) return Answer::DROPPED;
    const auto section = Sections::getSection(request.modName), below = all.current;
    const bool isAsked = below && below->name() != request.actParentName; // whoever opens another agrees to it
    if (!agrees(section, &Section::isExcuteEnable)) return Answer::REFUSED;
    if (isAsked && !agrees(below, &Section::dormant, request.modName)) return Answer::REFUSED;
    if (isSingle(section) && liesBeneath(section, request.actPar)) {
        Sections::backSection();
        handBack(section, request.actPar);
        return Answer::OPENED;
    }

    const bool refreshes = below == section && (!request.how.repeatRun || isSingle(section));
    if (below != section) InputText::hide(); // the field lies above all screens, and would go on taking the keys
    if (!start(section, request)) return Answer::FAILED;
    if (isAsked && below != section && section->screenType() == ScreenType::FULL)
        rt::guarded(below->name().text(), [&] { below->coveredWhole(); });
    if (refreshes) {
        replaceTopPar(request.actPar);
        return Answer::OPENED;
    }
    if (below && below->type() == SectionType::TOP && section->type() < SectionType::TOP) leaveStage(*below);
    push(section, request.actPar);
    return Answer::OPENED;
}

// Tables may name a screen that only a newer client has. It is reported once.
void reportMissing(const rt::Key& modName)
{
    if (state().missing.insert(modName.text()).second)
        Log::save(Sections::NAME.text(), modName.text() + " is no screen of this game");
}

Answer serve(const SectionQueue::Request& request)
{
    if (!Sections::getSection(request.modName)) {
        reportMissing(request.modName);
        return Answer::FAILED;
    }
    if (SecResPreparing::running() || Sections::isHeld) return Answer::REFUSED;
    if (SecResPreparing::isResPreparing(request.modName, request.actPar)) return Answer::DOWNLOADING;
    return open(request);
}

void serveQueue()
{
    auto& all = state();
    if (SecResPreparing::running() || Sections::isHeld) return;
    all.isQueuesTurn = false;
    if (!all.current && !all.stack.empty()) return; // the top has still to start again
    for (const RequestRef& next : all.queue.inOrder()) {
        if (SecResPreparing::isResting(next->modName)) continue;
        const Answer answer = serve(*next);
        if (answer == Answer::REFUSED) continue; // it lets the others pass
        if (answer == Answer::DOWNLOADING || answer == Answer::DROPPED) return;
        all.queue.remove(next);
        if (answer == Answer::FAILED) Sections::clearSectionParam(next->modName, next->actPar);
        return;
    }
}

// --- Each frame

void onFrame()
{
    serveQueue();
    settle();
}

// Last in the frame, before it is drawn. What has waited for a screen to close, and what opens when others hear of the
// change, comes at once, or the player would see for a moment what lies beneath.
void onFrameEnd(rt::Event&)
{
    if (state().isQueuesTurn) onFrame();
    if (state().current && !SecResPreparing::running()) Sections::tryDispatchEvt(); // it may have opened in this frame
    if (std::exchange(state().isNewsDue, false)) Notice::dispatchEvent(Sections::SECTIONS_CHANGED);
}

// --- Going back

void onEscape()
{
    if (Sections::canEsc) Sections::tryDoBackSection();
}

// From the top down, over the places that are still filled when their turn comes.
void walkDown(const std::function<bool(std::size_t place)>& goesOn)
{
    for (auto place = state().stack.size(); place-- > 0;)
        if (place < state().stack.size() && !goesOn(place)) return;
}

// Closes what lies above the topmost entry that fits.
bool backTo(const std::function<bool(const Entry&)>& fits)
{
    bool isFound = false;
    walkDown([&](std::size_t place) {
        const Entry entry = state().stack[place];
        isFound = fits(entry);
        if (isFound) {
            settle();
        } else if (state().transition == Transition::RESTART && !state().current) { // nothing beneath it would start
            entry.section->stopSection();
            remove(entry);
        } else {
            Sections::clearSection(entry.section->name());
        }
        return !isFound;
    });
    return isFound;
}

} // namespace

// --- The start

void Sections::init()
{
    auto& all = state();
    if (all.frameKey) return;
    ModuleSoundManager::openScreens = &openNames;
    all.frameKey = DelayCall::addFrameEvtFun(NAME, rt::handler(&onFrame));
    // Last in the frame: a screen may open the next one a moment after it has closed, and no bar shows up in between.
    rt::App::instance().addEventListener(rt::App::frame, rt::handler(&onFrameEnd), -1);
    Notice::addEventListener(NAME, ApplicationState::APPLICATION_ESCAPE_EVENT, rt::handler(&onEscape));
}

void Sections::dispose()
{
    auto& all = state();
    DelayCall::dlt(std::exchange(all.frameKey, 0));
    rt::App::instance().removeEventListener(rt::App::frame, rt::handler(&onFrameEnd));
    Notice::removeEventListener(NAME, ApplicationState::APPLICATION_ESCAPE_EVENT, rt::handler(&onEscape));
}

void Sections::registerContains(SectionType type, const SecContain& contains)
{
    if (contains.bottomView3D && contains.bottomSprite && contains.topView3D && contains.topSprite)
        state().layers[std::size_t(type)] = contains;
}

const SecContain& Sections::getSecContian(SectionType type) { return state().layers[std::size_t(type)]; }

bool Sections::regist(Section& section)
{
    const std::string name = section.name().text();
    const SecContain& layer = getSecContian(section.type());
    if (getSection(section.name())) {
        Log::save(NAME.text(), "注册模块时 " + name + " 已经存在实例");
        return false;
    }
    if (!layer.bottomSprite) {
        Log::save(NAME.text(), rt::textOf("注册模块时 ", name, " 时 ", int(section.type()), " 类型的容器还未注册。"));
        return false;
    }
    section.enterLayer(layer);
    state().registry.emplace_back(&section);
    return true;
}

// --- Opening

bool Sections::actSection(const rt::Key& modName, const rt::Value& actPar, const rt::Key& actParentName,
                          const Opening& how)
{
    if (silent) {
        clearSectionParam(modName, actPar);
        return true;
    }
    auto& queue = state().queue;
    queue.dropResting(modName); // the player asks again, so this is the next try
    const auto request = rt::make<SectionQueue::Request>(modName, actPar, actParentName, how);
    const Answer answer = serve(*request);
    if (answer == Answer::REFUSED) Log::print(NAME.text(), modName.text() + " cannot open yet, or is not allowed to");
    if (answer == Answer::DOWNLOADING || (answer == Answer::REFUSED && how.ifRefused == Opening::WAIT))
        queue.push(request);
    if (answer == Answer::REFUSED && how.ifRefused == Opening::HAND_BACK) clearSectionParam(modName, actPar);
    return answer == Answer::OPENED;
}

bool Sections::isWaitingListExist() { return !state().queue.isEmpty(); }

bool Sections::isWaiting(const rt::Key& modName) { return state().queue.has(modName); }

void Sections::clearWaitSecParamList(bool keepsFilms) { state().queue.clear(keepsFilms); }

// --- Closing

bool Sections::clearSection(const rt::Key& modName, bool dis)
{
    auto& all = state();
    if (all.transition == Transition::CHANGE || all.stack.empty() || !all.current || all.current->name() != modName)
        return false;
    const Entry top = all.stack.back();
    {
        const During closing(Transition::CHANGE);
        SectionRef(all.current)->stopSection(dis);
    }
    all.current = nullptr;
    all.isQueuesTurn = true;
    remove(top);
    all.queue.dropResting(); // whoever goes back does not wait any longer for what cannot be downloaded
    settle();
    return true;
}

void Sections::backSection(bool autoWorldMapIfNull)
{
    if (!state().current) return;
    clearSection(state().current->name());
    if (state().stack.empty() && autoWorldMapIfNull) GameShell::backToGameMainWindow();
}

bool Sections::backToCustSection(const rt::Key& modName)
{
    return backTo([&](const Entry& entry) { return entry.section->name() == modName; });
}

bool Sections::backToTagSection(const rt::Key& tag)
{
    backSection();
    return backTo([&](const Entry& entry) { return tag.text() != "" && entry.actPar["tag"] == tag.text(); });
}

void Sections::tryDoBackSection()
{
    const auto section = state().current ? state().current : nearActSection(); // it may have opened in this frame
    const auto isDone = [&] { return section->tryDoEscapeEvtFun(); };
    if (section && rt::guarded(section->name().text(), isDone)) return;
    if (state().stack.size() > 1) return backSection();
    state().queue.dropResting();
    GameShell::backToGameMainWindow();
}

void Sections::clearSectionList(bool dis)
{
    auto& all = state();
    walkDown([&](std::size_t place) {
        const Entry entry = all.stack[place];
        const bool isClosed = clearSection(entry.section->name(), dis);
        if (place < all.stack.size()) all.stack.resize(place);
        if (isClosed || all.transition == Transition::CLEARING) return true;
        entry.section->stopSection(dis); // it was covered, and nothing could start it again meanwhile
        handBack(entry.section, entry.actPar);
        return true;
    });
    all.current = nullptr;
}

void Sections::disposeSectionList(bool doClearList, const std::vector<rt::Key>& exceptModNames)
{
    auto& all = state();
    const auto stays = [&](const SectionRef& section) {
        return std::ranges::count(exceptModNames, section->name()) ||
               std::ranges::count(all.prepared, section, &Entry::section);
    };
    for (const auto& section : std::vector(all.registry))
        if (!stays(section)) section->stopSection(true);
    if (!doClearList) return;

    const During clearing(Transition::CLEARING);
    SecResPreparing::forceClearPreparing();
    clearWaitSecParamList();
    clearSectionList(true);
}

// --- What is open

rt::Ref<Section> Sections::nearActSection() { return state().announced; }

void Sections::tryDispatchEvt(bool force)
{
    auto& all = state();
    if (all.transition == Transition::CLEARING || (!force && all.announced == all.current)) return;
    all.announced = all.current;
    SecMainSprite::currentTag = all.current ? all.current->name() : rt::Key();
    all.isNewsDue = true;
}

std::vector<rt::Ref<Section>> Sections::curSecVec()
{
    std::vector<SectionRef> sections;
    for (const Entry& entry : state().stack)
        sections.push_back(entry.section);
    return sections;
}

const std::vector<rt::Ref<Section>>& Sections::registered() { return state().registry; }

rt::Ref<Section> Sections::getSection(const rt::Key& modName)
{
    const auto& registry = state().registry;
    const auto found = std::ranges::find_if(registry, [&](auto& section) { return section->name() == modName; });
    return found == registry.end() ? nullptr : *found;
}

rt::Ref<Section> Sections::getSectionFromSecList(const rt::Key& modName)
{
    return isJumpBackExist(modName) ? getSection(modName) : nullptr;
}

bool Sections::isJumpBackExist(const rt::Key& modName)
{
    const auto& stack = state().stack;
    if (modName.text().empty()) return stack.size() > 1;
    return std::ranges::any_of(stack, [&](const Entry& entry) { return entry.section->name() == modName; });
}

// --- Parameters

void Sections::setSectionPar(const rt::Key& modName, const rt::Value& actPar)
{
    const auto& all = state();
    if (all.current && !all.stack.empty() && all.current->name() == modName) replaceTopPar(actPar);
}

void Sections::clearSectionParam(const rt::Key& modName, const rt::Value& actPar)
{
    handBack(getSection(modName), actPar);
}

// --- Screens beside the stack

bool Sections::prepareSection(const rt::Key& modName, const rt::Value& actPar, const rt::Key& actParentName,
                              const rt::Key& addParentName)
{
    const auto section = getSection(modName);
    if (!section) {
        reportMissing(modName);
        return false;
    }
    if (!section->startSection(actPar, actParentName, addParentName)) {
        section->stopSection();
        return false;
    }
    state().prepared.push_back({section, actPar});
    return true;
}

void Sections::clearPreparedSectionList(bool dis)
{
    auto& prepared = state().prepared;
    while (!prepared.empty()) {
        const Entry last = std::move(prepared.back());
        prepared.pop_back();
        last.section->stopSection(dis);
        handBack(last.section, last.actPar);
    }
}

void Sections::renewList()
{
    for (const char* bar : {"BottomBar", "TopBar"})
        prepareSection(bar, {}, NAME);
    for (const Entry& entry : std::vector(state().stack))
        if (entry.section->startSection(entry.actPar, NAME)) return becomeCurrent(entry.section);
    tryDispatchEvt();
}

} // namespace game
