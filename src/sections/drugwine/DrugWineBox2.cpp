#include "sections/drugwine/DrugWineBox2.h"

#include "basic/language/Say.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCdTime.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "sections/drugwine/DrugWineEntry.h"
#include "sections/drugwine/DrugWineGame.h"
#include "sections/drugwine/WorkshopViews.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "utils/Cookie.h"
#include "utils/events/KeptPlace.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using Utils = DrugWineUtils;
using rt::Value;

struct House
{
    const char *scene, *title, *helpId, *choiceKey, *confirmedKey; // the last two in the player's settings
    const char *gradeTitle, *batchTitle, *coolingTitle, *strengthen, *make;
    const char *about, *doubled, *makes, *noGrade, *noBatch, *locked;
    std::string (*gradeName)(int grade);
    bool (*asksAgain)(std::int64_t confirmed); // before gold is spent on an acceleration
};
constexpr House houses[]{
    {.scene = "liandan",
     .title = "liandan_zi",
     .helpId = "jiudan_dan",
     .choiceKey = "dan",
     .confirmedKey = "cdTimePlusDrugTs",
     .gradeTitle = "drugWine_liandanpinzhi",
     .batchTitle = "drugWine_liandanshuliang",
     .coolingTitle = "drugWine_danlulengquezhong",
     .strengthen = "drugWine_qianghuadanlu",
     .make = "drugWine_liandan",
     .about = "durg_of_role",
     .doubled = "drugWine_danlufanbeizhong",
     .makes = "drugWine_leijiliandanCishi_1",
     .noGrade = "drugWine_noDanLeiXing",
     .noBatch = "drugWine_noDanShuLiang",
     .locked = "drugWine_levelNoUse1",
     .gradeName = &Utils::getDanName,
     .asksAgain = [](std::int64_t confirmed) { return !GTimer::instance().isTimeStampToday(confirmed); }},
    {.scene = "niangjiu",
     .title = "niangjiu_zi",
     .helpId = "jiudan_jiu",
     .choiceKey = "jiu",
     .confirmedKey = "cdTimePlusWineTs",
     .gradeTitle = "drugWine_niangjiupinzhi",
     .batchTitle = "drugWine_niangjiushuliang",
     .coolingTitle = "drugWine_jiufanglengquezhong",
     .strengthen = "drugWine_qianghuajiufang",
     .make = "drugWine_niangjiu",
     .about = "wine_of_role",
     .doubled = "drugWine_jiufangfanbeizhong",
     .makes = "drugWine_leijiniangjiuCishi_1",
     .noGrade = "drugWine_noJiuLeixing",
     .noBatch = "drugWine_noJiuShuLiang",
     .locked = "drugWine_levelNoUse",
     .gradeName = &Utils::getJiuName,
     .asksAgain = [](std::int64_t confirmed) { return now() - confirmed > 3 * rules::Calendar::hour; }},
};

// The second button, by Mode.
constexpr struct
{
    const char *tag, *text, *sound;
} actions[]{{"create", nullptr, ""},
            {"plusCdTime", "drugWine_jiasulengque", "tongyong"},
            {"plusCdTime", "drugWine_zhijiewancheng", "sou_rxql_1"}};

std::int64_t secondsLeft(int type) { return Utils::coolDownEnd(type) - now(); }

int lastEnabled(const std::vector<ChoiceRow::Choice>& choices)
{
    int last = 0;
    for (int i = 0; i < int(choices.size()); ++i)
        if (choices[std::size_t(i)].isEnabled) last = i;
    return last;
}

} // namespace

DrugWineBox2::DrugWineBox2() : Running(NAME) {}

DrugWineBox2::~DrugWineBox2() = default;

bool DrugWineBox2::canDrugOrWine() { return DrugWineEntry::hjAniShowRedFun() || DrugWineEntry::cfAniShowRedFun(); }

// --- Life

void DrugWineBox2::hideFun()
{
    stopCurModule();
    DelayCall::dlt(std::exchange(watchKey_, 0));
    TopAniModWinBase::hideFun();
}

void DrugWineBox2::initUiFun()
{
    TopAniModWinBase::initUiFun();
    aniName = houses[sectionSwitch()["type"] == rules::BREWERY].scene;
    initAniUi();

    const double width = modStageW();
    strip_ = keep(rt::make<LevelStrip>(width, rt::handler(this, &DrugWineBox2::onSwitch)));
    makeView_ = keep(rt::make<MakeView>(width, rt::handler(this, &DrugWineBox2::onGrade),
                                        rt::handler(this, &DrugWineBox2::onBatch)));
    coolDownView_ = keep(rt::make<CoolDownView>(width, rt::handler(this, &DrugWineBox2::refreshUi)));
    bottomSprite()->addChild(strip_);
    bottomSprite()->addChild(makeView_);
    bottomSprite()->addChild(coolDownView_);
}

void DrugWineBox2::disposeUiFun()
{
    strip_ = nullptr;
    makeView_ = nullptr;
    coolDownView_ = nullptr;
    buttonsFor_.reset();
    TopAniModWinBase::disposeUiFun();
}

void DrugWineBox2::initEvtFun()
{
    TopAniModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &DrugWineBox2::onData));
    for (const auto notice : {Logic223Editor::EVENT, Logic224Editor::EVENT})
        listen(notice, rt::handler(this, &DrugWineBox2::onAnswer));
}

void DrugWineBox2::runCurModFun()
{
    data_ = sectionSwitch().isRecord() ? sectionSwitch() : data_.orElse(createParam());
    type_ = data_["type"] == rules::BREWERY ? rules::BREWERY : rules::FURNACE;
    if (const Value stored = Cookie::user()[houses[type_].choiceKey]; stored.isRecord()) {
        propLevelTypeSelect_ = rt::toInt(stored["propLevelTypeSelect"].orElse(propLevelTypeSelect_));
        propNumTypeSelect_ = rt::toInt(stored["propNumTypeSelect"].orElse(propNumTypeSelect_));
    }
    TopAniModWinBase::runCurModFun();
    refreshUi();

    const double top = useDownY - WorkshopPart::viewHeight();
    makeView_->setY(top);
    coolDownView_->setY(top);
    canvasHeight = top - LevelStrip::stripHeight();
    strip_->setY(canvasHeight);
    refreshScene();
}

// --- What it shows

void DrugWineBox2::refreshScene()
{
    const House& house = houses[type_];
    aniName = house.scene;
    refreshTopAni();

    const Value places = ConBasicPubBase::instance().getBasicPubKeyVal("jiudanzhaoxianRoleZiAni")[house.scene];
    const bool isGiven = places.isRecord(), isFurnace = type_ == rules::FURNACE;
    refreshGenAni(keyOf(places["gid"].orFalsy("g1263")), isGiven ? !places["left"].truthy() : isFurnace,
                  isGiven && !places["fanzhuan"].truthy());
    refreshZi(house.title, isGiven ? !places["zi"].truthy() : !isFurnace);
}

void DrugWineBox2::refreshUi()
{
    if (!showing()) return; // the count-down runs on while the window is hidden
    const House& house = houses[type_];
    level_ = Utils::levelOf(type_);
    setTipHelpBtn(house.helpId);
    setDownTxt(say(house.about), 1);
    renewDownTxt(doubledLine_, doubledText(), 1);
    strip_->show(level_, type_ == rules::FURNACE);
    refreshChoices();

    if (secondsLeft(type_) > 0)
        refreshContain2Sp();
    else
        mode_ = MAKING;
    renewDownTxt(makesLine_, mode_ == MAKING ? makesText() : "", 1); // its view says it while he waits
    makeView_->setVisible(mode_ == MAKING);
    coolDownView_->setVisible(mode_ != MAKING);
    refreshButtons();
}

// The batch is always the largest that he can pay for.
void DrugWineBox2::refreshChoices()
{
    const House& house = houses[type_];
    const Value config = clientTables().table("jfdlCon"), vipInfo = clientTables().table("vipInfo");
    const int vip = UVip::instance().getUsrVipLv();
    sizes_ = Utils::getDanJiuNumArr(type_, vip, vipInfo, config);

    std::vector<ChoiceRow::Choice> grades, batches;
    for (int grade = 0; grade < rules::workshopGrades; ++grade)
        grades.push_back({house.gradeName(grade), Utils::isCanUseForJiuFangDanLv(type_, level_, config, grade)});
    if (propLevelTypeSelect_ > lastEnabled(grades)) choose(propLevelTypeSelect_, lastEnabled(grades));
    makeView_->grades->show(say(house.gradeTitle), grades);
    makeView_->grades->select(propLevelTypeSelect_);

    for (int batch = 0; const int size : sizes_)
        batches.push_back({rt::textOf(size), Utils::isCanUseForJiuFangDanLvNum(
                                                 type_, level_, config, propLevelTypeSelect_, batch++, vip, vipInfo)});
    int affordable = 0;
    while (affordable <= lastEnabled(batches) && GRwdCost::isUsrWealthEnough(getCosumeArr(affordable)))
        ++affordable;
    if (const int batch = std::max(affordable - 1, 0); batch != propNumTypeSelect_) choose(propNumTypeSelect_, batch);
    makeView_->batches->show(say(house.batchTitle), batches);
    makeView_->batches->select(propNumTypeSelect_);
    makeView_->showCost(getCosumeArr(propNumTypeSelect_));
}

void DrugWineBox2::refreshContain2Sp()
{
    const std::int64_t left = secondsLeft(type_);
    mode_ = left > UCdTime::instance().cdMinTime() ? ACCELERATING : FINISHING;
    setDownTxt(say("drugWine_vipjiasucishu"), 1);
    coolDownView_->show({.title = say(houses[type_].coolingTitle),
                         .makes = makesText(),
                         .seconds = left,
                         .accelerations = Utils::accelerations(type_),
                         .hasPrice = mode_ == ACCELERATING});
    if (mode_ == FINISHING) return;
    DelayCall::dlt(watchKey_);
    watchKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &DrugWineBox2::watchCoolDown), 0, 2000, 5000);
}

// Only when they change: a push between press and release would swallow the tap. Who has waited for the change may tap
// once too often, and would pay for what the button does now.
void DrugWineBox2::refreshButtons()
{
    const std::pair shown{type_, mode_};
    const auto before = std::exchange(buttonsFor_, shown);
    if (before == shown) return;
    if (before && before->first == type_) KeptPlace::pageTurned();
    const auto button = [](int look, const char* tag, const char* label, const char* sound) {
        return rt::record({{"bType", 4},
                           {"type", look},
                           {"tag", tag},
                           {"nameKey", rt::textOf(NAME, "_", tag)},
                           {"name", say(label)},
                           {"soundKey", sound}});
    };
    const auto& [tag, label, sound] = actions[mode_];
    setTopAniDownBtnList(rt::array({button(1, "levelUp", houses[type_].strengthen, ""),
                                    button(0, tag, label ? label : houses[type_].make, sound)}),
                         rt::handler(this, &DrugWineBox2::onButton));
}

std::string DrugWineBox2::makesText() const
{
    const rules::DayMakes today = Utils::dayMakes(type_);
    return say(houses[type_].makes, rt::record({{"time", today.made}, {"maxTime", today.limit}}));
}

std::string DrugWineBox2::doubledText() const
{
    const char* event = Utils::workshop(type_).doubleOutput;
    if (!UMission::instance().isMissStart(event)) return "";
    return say(houses[type_].doubled, rt::record({{"timeEndStr", Utils::timeLeftOf(event)}}));
}

Value DrugWineBox2::getCosumeArr(int batch) const
{
    const rt::Key listId = rt::textOf(Utils::workshop(type_).unitCost, propLevelTypeSelect_ + 1);
    const int size = std::size_t(batch) < sizes_.size() ? sizes_[std::size_t(batch)] : 0;
    return rules::batchCost(ConRwdListBase::instance().getRealRwdList(listId), size, level_.percent);
}

// --- What happens

void DrugWineBox2::onData(const DataChange& change)
{
    if (changesMainBlock(change)) refreshUi();
}

// {act, quiz: {wineDrugType, type, propLevel}}; the quiz comes with some makes.
void DrugWineBox2::onAnswer(const rt::Key&, const Value& answer)
{
    if (answer["act"] == rules::ACT_ACCELERATE) {
        coolDownView_->flash();
        SoundManager::instance().PlaySound("sou_accelerate");
    }
    if (const Value quiz = answer["quiz"]; quiz.isRecord() && isSeen())
        Sections::show(DrugWineGame::NAME, NAME,
                       DrugWineGame::createParam(rt::toText(quiz["wineDrugType"]), rt::toInt(quiz["type"]),
                                                 rt::toInt(quiz["propLevel"])));
}

// Alone, or under pop-ups.
bool DrugWineBox2::isSeen() const
{
    const auto open = Sections::curSecVec();
    const auto page = std::find_if(open.rbegin(), open.rend(),
                                   [](const auto& screen) { return screen->type() < SectionType::POPUP; });
    return page != open.rend() && page->get() == this;
}

void DrugWineBox2::onGrade(int grade, bool isEnabled)
{
    if (!isEnabled) return FlyBox::addFlyMsg(say(houses[type_].locked), NAME);
    choose(propLevelTypeSelect_, grade);
    refreshUi();
}

void DrugWineBox2::onBatch(int batch, bool isEnabled)
{
    const bool isLarge = batch == rules::workshopBatches - 1;
    if (!isEnabled)
        return FlyBox::addFlyMsg(say(isLarge ? "drugWine_levelxuyaoshangyijibie" : houses[type_].locked), NAME);
    choose(propNumTypeSelect_, batch);
    makeView_->batches->select(batch);
    makeView_->showCost(getCosumeArr(batch));
}

void DrugWineBox2::choose(int& index, int chosen)
{
    index = chosen;
    Cookie::user().set(houses[type_].choiceKey, rt::record({{"propLevelTypeSelect", propLevelTypeSelect_},
                                                            {"propNumTypeSelect", propNumTypeSelect_}}));
    Cookie::flush();
}

void DrugWineBox2::onSwitch()
{
    data_.set("type", type_ == rules::FURNACE ? rules::BREWERY : rules::FURNACE);
    resetCurModule();
}

void DrugWineBox2::onButton(ButtonBase& button)
{
    if (button.label() == "create") return make();
    if (button.label() == "plusCdTime") return accelerate();
    Sections::actSection("DrugWineLevelUp", data_, NAME);
}

void DrugWineBox2::watchCoolDown()
{
    const std::int64_t left = coolDownView_->secondsLeft();
    if (left > UCdTime::instance().cdMinTime()) return;
    DelayCall::dlt(std::exchange(watchKey_, 0));
    if (left > 0) refreshUi();
}

void DrugWineBox2::make()
{
    const int grade = makeView_->grades->selected(), batch = makeView_->batches->selected();
    if (grade < 0) return MsgBox::addMsg(say(houses[type_].noGrade), NAME);
    if (batch < 0) return MsgBox::addMsg(say(houses[type_].noBatch), NAME);
    Utils::send(type_, {{"act", rules::ACT_MAKE}, {"propLevel", grade}, {"propNum", batch}});
}

void DrugWineBox2::accelerate()
{
    const UCdTime& allowance = UCdTime::instance();
    const House& house = houses[type_];
    const bool isFree = (allowance.isCdMinTimeOpen() && secondsLeft(type_) <= allowance.cdMinTime()) ||
                        allowance.getCurCdTime() < allowance.getMaxCdTime();
    const auto send = [type = type_, price = rules::goldCost(isFree ? 0 : rules::accelerationPrice)] {
        Utils::send(type, {{"act", rules::ACT_ACCELERATE}, {"price", price}});
    };
    if (isFree || !house.asksAgain(rt::toInt64(Cookie::user()[house.confirmedKey]))) return send();

    MsgBox::ask(NAME, {.text = sayNum("dayFirstXiaoHaoYBJS", rules::accelerationPrice),
                       .confirm = {rt::handler(this, [&house, send] {
                           Cookie::user().set(house.confirmedKey, now());
                           Cookie::flush();
                           send();
                       })}});
}

} // namespace game
