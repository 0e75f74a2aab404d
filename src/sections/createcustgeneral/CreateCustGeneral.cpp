/*
 * Leads through the steps by one index, step_. Each move records what the current view holds,
 * clears the screen and draws the panel, the view and the buttons of the new step. The choices
 * gather in Work, which lives from initUiFun to disposeUiFun. The last step turns them into a
 * request that is kept apart from the window and repeated, so the window can close at once.
 */
#include "sections/createcustgeneral/CreateCustGeneral.h"

#include "basic/Application.h"
#include "basic/Logout.h"
#include "basic/component/button/ButtonBase.h"
#include "basic/component/button/QmBtnList.h"
#include "basic/component/button/QmBtnPm.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "sections/createcustgeneral/ui/ChooseBase.h"
#include "sections/createcustgeneral/ui/ChoosePoint.h"
#include "sections/createcustgeneral/ui/CreateHead.h"
#include "sections/createcustgeneral/ui/DrawnViews.h"
#include "sections/message/Sheet.h"
#include "utils/DelayCall.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

using Ui = UiBaseConfig;

// The values index the table below, so both must keep the same order.
enum Step
{
    LOOKS,
    AMBITION,
    POINTS,
    STORY,
    WEAPONS,
    PIECE,
    SKILLS,
    FAREWELL,
    END
}; // the ambition is never asked for

// What the screen shows around the view of a step. A null pre means that there is no button back.
struct StepRow
{
    int headType;
    int linesTold; // of his tale, above the caption, which is the next line; -1: neither is shown
    const char *pre, *next;
    double panelHeight = 760;
    bool showsStory = true;
};
constexpr StepRow steps[END] = {
    {CreateHead::HIDDEN, -1, nullptr, "btn_nextBu_createName"},
    {},
    {CreateHead::NAMED, 1, "btn_preBu", "btn_nextBu"},
    {CreateHead::WITH_LIMITS, 2, "btn_preBu", "btn_nextBu"},
    {CreateHead::WITH_LIMITS, 3, "btn_preBu", "btn_nextBu", 660},
    {CreateHead::WITH_LIMITS, 4, "btn_preBu", "btn_nextBu", 660},
    {CreateHead::HIDDEN, 5, "btn_preBu", "btn_kaishizhengzhan", 920, false},
    {CreateHead::SEALED, -1, nullptr, "btn_youwoyitong"},
};
constexpr int citiesToPostpone = 31;
constexpr auto ofStep = "step";

// The index is the one that linesTold uses: 5, the highest there, is the last of these six lines.
std::vector<std::string> taleOf(const CreateGenData& data)
{
    const auto& table = ConCreateGen::instance();
    const auto tip = [&](const char* field) { return textOrEmpty(table.getYeWang(data.yeWang)[field]); };
    return {table.title0() + table.title1(),
            table.title2(),
            data.xing + "：" + tip("tip0"),
            tip("tip1"),
            tip("tip2"),
            tip("tip3")};
}

// One who follows a dismissed king gets no piece, and is no newcomer whose way is noted.
bool isFirstKing() { return UIdentity::instance().getCustMasterDestoryTime() <= 0; }

void noteStep(int step)
{
    if (isFirstKing()) DoNewPlayerActAny::newPlayerActAny(rt::textOf("createCustKing", step));
}

void send(const rules::KingRequest& request)
{
    DoCreateCustGeneralAction::createCustKingGeneral(request.general, request.yeWang, request.equip, request.xiaoYan,
                                                     request.extNum);
}

// Only the next login would ask for a king again. So what is lost on its way, as when the connection breaks, is sent
// until there is one. The server makes no second.
class LastingRequest final : public rt::Counted
{
public:
    static LastingRequest& instance() { return rt::singleton<LastingRequest>(); }
    void begin(const rules::KingRequest& request)
    {
        // Stops the timer of an earlier request, so that only one runs.
        end();
        request_ = request;
        send(request_);
        // 60 repeats, 5 seconds apart, go on for five minutes at most after the first sending.
        timer_ = DelayCall::addTimeEvtFun(CreateCustGeneral::NAME, rt::handler(this, &LastingRequest::repeat),
                                          mostTimes, intervalMs, intervalMs);
        // Otherwise the repeats could run on into the next login.
        atNextLogout(rt::handler(this, &LastingRequest::end));
    }

private:
    static constexpr int intervalMs = 5000, mostTimes = 60;

    void repeat() { UIdentity::instance().getCustMasterGenKey() ? end() : send(request_); }
    // The key is zeroed as it is used, so a later end() does not delete the same timer twice.
    void end() { DelayCall::dlt(std::exchange(timer_, 0)); }

    rules::KingRequest request_;
    DelayCall::Key timer_ = 0;
};

// The arguments count only at the first call. Later calls return the same view, whatever they
// pass.
template <class View, class... Arguments>
const rt::Ref<View>& made(rt::Ref<View>& view, Arguments&&... arguments)
{
    if (!view) view = rt::make<View>(std::forward<Arguments>(arguments)...);
    return view;
}

} // namespace

// A view is made when its step is first shown, and keeps what it has drawn.
struct CreateCustGeneral::Work
{
    // Declared before the views, since ChooseBase keeps a reference to it: members are destroyed
    // in reverse order, so the data goes after them.
    CreateGenData data;
    std::int64_t startTime = rt::App::instance().now();
    rt::Ref<CreateHead> head;
    rt::Ref<ChooseBase> looks;
    rt::Ref<ChoosePoint> points;
    rt::Ref<ChooseInfo> story;
    rt::Ref<PropChangeView> weapons;
    rt::Ref<PropAddChangeView> piece;
    rt::Ref<SkillChangeView> skills;
    rt::Ref<TongYiTip> farewell;
    rt::Ref<QmBtnList> buttons;
};

CreateCustGeneral::CreateCustGeneral() : RunningWin(NAME) {}
CreateCustGeneral::~CreateCustGeneral() = default;

// Sent once, without the repeats of LastingRequest.
void CreateCustGeneral::createDefaultMaster() { send(rules::defaultKing()); }
const CreateGenData& CreateCustGeneral::createData() const { return work_->data; }

// --- Life

void CreateCustGeneral::initUiFun()
{
    ModWinBase::initUiFun();
    setBottom();
    work_ = std::make_unique<Work>();
    work_->data.xing = UIdentity::instance().getUsrNickName();
    // Made here rather than on first use, because every step but LOOKS shows it.
    work_->head = rt::make<CreateHead>(modStageW(), work_->data);
    work_->buttons = keep(QmBtnList::borrow());
}

void CreateCustGeneral::disposeUiFun()
{
    // Must come before the reset, as it reaches the views through work_.
    hideAll();
    work_.reset();
    ModWinBase::disposeUiFun();
}

void CreateCustGeneral::runCurModFun()
{
    // goOn notes the step it leads to, so the first one has to be noted here.
    if (step_ == LOOKS) noteStep(step_);
    showStep(step_);
}

bool CreateCustGeneral::dormant(const rt::Key& nextSecName)
{
    // The views for weapons, piece and skills hold their choices themselves until they are
    // recorded.
    recordChoices();
    return ModWinBase::dormant(nextSecName);
}

void CreateCustGeneral::stop(bool)
{
    step_ = LOOKS;
    release();
}

// --- A step

void CreateCustGeneral::showStep(int step)
{
    // Set first, because showPanel, showView and showButtons read it.
    step_ = step;
    hideAll();
    // The looks draw their own hall and figure, so this step has neither panel nor head.
    if (step == LOOKS) {
        topSprite()->addChild(made(work_->looks, *this, work_->data));
        showButtons();
        return work_->looks->refresh();
    }
    showView(showPanel());
    showButtons();
}

void CreateCustGeneral::hideAll()
{
    // The looks also put things outside topSprite, which removeAll would not reach. The other
    // views are only taken off the stage; Work still holds them.
    if (work_->looks) work_->looks->hideView();
    giveBackAll(ofStep);
    topSprite()->removeAll();
}

// With the tale above it.
rt::Rect CreateCustGeneral::showPanel()
{
    const StepRow& row = steps[step_];
    const double width = modStageW(), height = Ui::px(row.panelHeight), below = Ui::ButtonB_H() + 2 * Ui::verSpace2();
    // The space left above the panel. With 300 of it, a step without a tale starts its panel at
    // 180, leaving 120 below; the others start at 300, right above the buttons.
    const double room = Ui::stageH() - below - height;
    const rt::Rect panel{Ui::leftGap4(), row.linesTold < 0 ? room * 0.6 : room, width - 2 * Ui::leftGap4(), height};
    const auto sheet = keep(rt::make<Sheet>(width), ofStep);
    bottomSprite()->addChild(sheet);
    sheet->add(makeImage("jz_bg", NAME, {0, 0, width, Ui::stageH()}));
    sheet->add(makeImage("jz_di", NAME, panel));
    centreIn(*sheet->image("jz_diw"), panel);
    const rt::Rect caption{0, panel.y - Ui::px(90), width, Ui::px(90)};
    // When not even the caption fits above the panel, the tale is left out altogether.
    if (row.linesTold < 0 || caption.y < 0) return panel;

    const auto tale = taleOf(work_->data);
    const auto write = [&](int line, const rt::Rect& box) {
        const auto words = sheet->label(tale[std::size_t(line)], 0, 0, 0, QmTFStyle::HaoLing_TF);
        shrinkTo(*words, width - 2 * Ui::leftGap2());
        centreIn(*words, box);
    };
    sheet->add(makeImage("jz_guang", NAME, caption));
    write(row.linesTold, caption);
    const int shown = row.showsStory ? std::min(row.linesTold, int(caption.y / Ui::px(46))) : 0; // the last that fit
    const double pitch = std::min(Ui::px(68), caption.y / std::max(1, shown)), top = (caption.y - pitch * shown) / 2;
    for (int i = 0; i < shown; ++i)
        write(row.linesTold - shown + i, {0, top + i * pitch, width, pitch});
    return panel;
}

void CreateCustGeneral::showView(const rt::Rect& panel)
{
    // The names bind by position, not by name, so a field added to or moved in Work must be added
    // or moved here too.
    auto& [data, startTime, head, looks, points, story, weapons, piece, skills, farewell, buttons] = *work_;
    head->setType(steps[step_].headType);
    head->changeXY(0, panel.y + Ui::verSpace3());
    topSprite()->addChild(head);
    // Read after the head has its type and place, since the view begins where the head ends.
    const double top = head->tarY() + head->height(), width = modStageW();
    const auto place = [&](const auto& view) {
        view->setY(top);
        topSprite()->addChild(view);
        return view;
    };
    // Weapons, piece and skills are handed their starting values here, and recordChoices fetches
    // the results. The other views were given the data itself.
    switch (step_) {
    case POINTS: return place(made(points, width, data))->refresh();
    case STORY: return place(made(story, width, data))->refresh();
    case WEAPONS: return place(made(weapons, width))->refreshForCreate(data.sex, data.roleType, data.w0TypeList);
    case PIECE: return place(made(piece, width))->refreshForCreate(data.roleType, data.w0TypeList, data.equData);
    case SKILLS:
        return place(made(skills, width))->refresh(data.sex, data.skillList, data.skillDtList, data.skillSltIndex);
    default: return place(made(farewell, width, data))->refresh();
    }
}

void CreateCustGeneral::showButtons()
{
    // With 31 cities the first step gets a second button, with 30 it has only "next". The extra
    // one carries the tag "pre", which goBack takes as closing.
    const bool mayPostpone =
        step_ == LOOKS && UCityList::instance().getCityNum(UserData::pveKey(), UserData::uid()) >= citiesToPostpone;
    const auto button = [](const char* textKey, const char* tag) {
        return QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say(textKey), tag, rt::textOf(NAME, "_", tag));
    };
    const char* pre = mayPostpone ? "btn_zanbushezhi" : steps[step_].pre;
    const Value next = button(mayPostpone ? "btn_nextBu" : steps[step_].next, "next");
    const auto& row = work_->buttons;
    row->resetQmBtnList(pre ? QmBtnPm::getAtsBtns(button(pre, "pre"), next) : QmBtnPm::getAtsBtns(next),
                        rt::handler(this, [this](ButtonBase& pressed) { clickLabel(rt::toText(pressed.label())); }));
    // Placed after the reset, as the width depends on the buttons.
    row->moveTo((modStageW() - row->width()) / 2, Ui::stageH() - Ui::verSpace2() - row->height());
    topSprite()->addChild(row);
}

// --- From one to the next

void CreateCustGeneral::clickLabel(const std::string& tag) { tag == "pre" ? goBack() : goOn(); }

void CreateCustGeneral::goBack()
{
    // Closes without sending a request.
    if (step_ == LOOKS) return close();
    if (step_ == POINTS && !work_->points->canPre()) return;
    recordChoices();
    // From SKILLS, one who is no first king passes over PIECE to WEAPONS; from POINTS the way
    // leads over AMBITION to LOOKS.
    int step = step_ - 1;
    if (step == PIECE && !isFirstKing()) --step;
    showStep(step == AMBITION ? LOOKS : step);
}

void CreateCustGeneral::goOn()
{
    if ((step_ == LOOKS && !work_->looks->canNext()) || (step_ == POINTS && !work_->points->canNext())) return;
    recordChoices();
    int step = step_ + 1;
    // Noted before anything is skipped, so leaving LOOKS notes 1, though POINTS, which is 2, is
    // shown. END is noted as well.
    noteStep(step);
    if (step == AMBITION || (step == PIECE && !isFirstKing())) ++step;
    step == END ? finish() : showStep(step);
}

void CreateCustGeneral::recordChoices()
{
    CreateGenData& data = work_->data;
    if (step_ == WEAPONS) {
        // Compared before the list is overwritten: a piece chosen for other weapons is dropped.
        // The copy below keeps the two lists apart, or a change made in place by the view would go
        // unseen here.
        if (!rt::deepEquals(data.w0TypeList, work_->weapons->equTypeArr)) data.equData = nullptr;
        data.w0TypeList = rt::deepCopy(work_->weapons->equTypeArr);
    }
    if (step_ == PIECE) data.equData = work_->piece->equipObj;
    if (step_ != SKILLS) return;
    data.skillList = data.skillLmtList = work_->skills->skillList;
    data.skillDtList = work_->skills->skillDtList;
    data.skillSltIndex = work_->skills->skillSelectIndex;
}

void CreateCustGeneral::finish()
{
    CreateGenData& data = work_->data;
    // Takes the coefficient out again; adding 0.5 before floor rounds to the nearest whole, so
    // 56.9999 gives 57, not 56. The check value made from it replaces the sum, and the request
    // reads it from there.
    data.xiaoYan = rules::kingCheckValue(rt::toInt(std::floor(data.xiaoYan / data.xiShu + 0.5)), data.extra);
    LastingRequest::instance().begin({data.genObj(), data.yeWang, data.equData.orElse(rt::record()),
                                      rt::toInt(data.xiaoYan),
                                      rules::pointsBeyondTheFree(data.extra, ConCreateGen::instance().getRandomNum())});
    // Counted from the making of Work, and read before close, since disposal destroys Work.
    if (isFirstKing()) DoNewPlayerActAny::sendCreateMasterTime(rt::App::instance().now() - work_->startTime);
    close();
}

void CreateCustGeneral::close()
{
    Application::showEnterGameMove(); // first, since the gates shut over what is seen now
    Sections::hide(NAME, NAME, true);
}

} // namespace game
