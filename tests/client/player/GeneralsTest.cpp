// The views of generals, what their sides make of a record, and the store that lends them and tells of changes.
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConGenGradeBase.h"
#include "tests/client/player/Holdings.h"

using namespace game;
using rt::Key;
using rt::Value;
using Term = GenSltTerm;

namespace {

struct Generals : Holdings
{
    static rt::Ref<General> loose(std::string_view record)
    {
        const auto view = General::getObject(NAME);
        view->resetGeneral("g1000", json(record));
        return view;
    }
    std::string keysOf(const Term& term)
    {
        std::string keys;
        for (const auto& general : store.getGenVecMatchTerm(NAME, term))
            keys += general->genKey().text();
        return keys;
    }

    UGenList& store = UGenList::instance();
    const rt::Ref<rt::Counted> ear = rt::make<rt::Counted>();
};

} // namespace

TEST_F(Generals, APushReachesOpenViewsAtOnceAndScreensInTheNextFrame)
{
    pushGeneral("a", R"({"id":"g1000","exp":0,"timeStamp":1})");
    pushGeneral("b", R"({"id":"g1080"})");
    pushGeneral("c", R"({"id":"g1080"})");
    driver.step();
    const auto a = mine("a"), b = mine("b");
    EXPECT_EQ(a, mine("a"));

    std::string heard;
    a->rgstUDtChangeEvt(rt::handler(ear.get(), [&] { heard += rt::textOf("lv", a->lv(), " "); }));
    const Notice::Listener listener = rt::handler(ear.get(), [&](const Key& notice, const Value& keys) {
        heard += notice.text() + text(keys[UserData::pveKey()]) + " ";
        if (keys[UserData::pveKey()].has("b")) pushGeneral("d", R"({"id":"g1000"})");
    });
    for (const Key& notice : {UGenList::GENERAL_CHANGE, UGenList::GENERAL_DELETE})
        Notice::addEventListener(NAME, notice, listener);

    pushGeneral("a", R"({"id":"g1000","exp":300,"timeStamp":2})");
    pushGeneral("b", R"({"id":"g1080","exp":100})");
    pushGeneral("b", "null");
    pushGeneral("c", "null");
    pushGeneral("c", R"({"id":"g1340"})");
    pushBlock("9", R"({"food":1})");
    EXPECT_EQ(std::exchange(heard, ""), "lv2 ");
    driver.step();
    EXPECT_EQ(std::exchange(heard, ""), R"(GENERAL_DELETE{"b":"AA1f10000001"} )"
                                        R"(GENERAL_CHANGE{"a":"AA1f10000001","c":"AA1f10000001"} )");
    driver.step(3);
    EXPECT_EQ(heard, R"(GENERAL_DELETE{} GENERAL_CHANGE{"d":"AA1f10000001"} )") << "what a listener changed";

    store.doWaitingDisposes();
    EXPECT_FALSE(mine("b"));
    EXPECT_EQ(b->name() + rt::toText(b->lv()), "白鸢1") << "who holds the view of one who has gone can still read it";
    pushGeneral("b", R"({"id":"g1000"})");
    EXPECT_NE(mine("b"), b);
}

TEST_F(Generals, NoViewOutlivesTheLogout)
{
    pushGeneral("a", R"({"id":"g1340","cityId":"cC4_5","asst0List":["b"],"mainWpn":{"id":"spear"}})");
    pushGeneral("b", R"({"id":"g1000","cityId":"cC4_5","chiefKey":"a"})");
    pushGeneral("uG1", R"({"id":"g1080"})", "uG1");
    std::vector<rt::Weak<General>> all;
    {
        const auto chief = mine("a"), lord = store.getGeneral(NAME, UserData::pveKey(), "uG1", "uG1");
        const auto assistant = chief->genAsstList().fuJiang();
        EXPECT_EQ(assistant->chiefKey(), Key("a"));
        EXPECT_EQ(chief->genEquList().mainWpn()->general(), chief);
        EXPECT_EQ(lord->masterGen(), lord);
        EXPECT_TRUE(chief->city() && !chief->masterGen());
        chief->setStartGen(assistant);
        assistant->setStartGen(chief);
        all = {chief, assistant, lord};
    }
    UsrDtSystem::instance().dispose();
    for (const auto& view : all)
        EXPECT_FALSE(view.lock());
}

TEST_F(Generals, WithoutARecordHeIsAsHeWouldCome)
{
    const auto one = General::ofId("g1000");
    EXPECT_EQ(rt::textOf(one->name(), one->fullNameXMZ(), one->genPieceName()), "陆衡陆衡（子平）陆衡（piece）");
    EXPECT_EQ(rt::textOf(one->hp(), " ", one->maxHp(), " ", one->morale(), " ", one->oH()), "500 500 1 100");
    EXPECT_EQ(one->halfBodyUrl() + " " + one->nameAniKey(), "textures/genHalfBody/ghb1000.atf gn1000");
    EXPECT_TRUE(std::isnan(one->timeStamp()) && one->isChiefGen() && !one->city() && !one->isUsrMaster());
    EXPECT_FALSE(General::ofId("g0"));

    EXPECT_EQ(loose(R"({"name":""})")->name(), "");
    EXPECT_EQ(loose(R"({"name":"given","reName":""})")->name(), "given");
    EXPECT_EQ(loose(R"({"id":"g1080","reName":"mine"})")->fullNameXMZ(), "mine");
    EXPECT_EQ(loose(R"({"id":"g9999","cfg":{"xing":"王","quality":4}})")->name(), "王");

    EXPECT_THROW(one->dispose(), rt::Error);
    General::disObject(NAME, one);
    EXPECT_THROW(General::disObject(NAME, one), rt::Error);
}

TEST_F(Generals, LevelStaminaAndPeriodFollowFromTheRecord)
{
    for (const auto& [exp, expected] :
         {std::pair(0, "0 0/100"), {100, "1 0/200"}, {299, "1 199/200"}, {1600, "5 100/1"}})
    {
        const auto general = loose(rt::textOf(R"({"exp":)", exp, "}"));
        EXPECT_EQ(rt::textOf(general->lv(), " ", general->genLv().curLvExp(), "/", general->genLv().curLvMaxExp()),
                  expected);
    }

    pushBlock("9", R"({"vipIntegral":100})");
    const auto tired = rt::textOf(R"({"id":"g1340","exp":300,"tl":5,"tlLastTime":)", noon - 601, "}");
    pushGeneral("a", tired);
    const auto stamina = [](const rt::Ref<General>& one) {
        return rt::textOf(one->tl(), "/", one->tlTopLmt(), " ", one->genTL().cdRealLastTime());
    };
    EXPECT_EQ(stamina(mine("a")), "7/26 5699");
    EXPECT_EQ(stamina(loose(tired)), "7/22 4499") << "the VIP level favours only his own";
    EXPECT_EQ(stamina(loose("{}")), "20/20 0");

    for (const auto& [record, period, missing] : {std::tuple(R"({"cmd":39,"frc":50})", 0, 31),
                                                  {R"({"cmd":65,"frc":50})", 2, 5},
                                                  {R"({"cmd":70,"frc":50})", 3, 0},
                                                  {R"({"cmd":70,"frc":50,"frcExtLmt":5})", 1, 5}})
    {
        const auto general = loose(record);
        EXPECT_EQ(general->genPeriod().periodIndex(), period) << record;
        EXPECT_EQ(general->genPeriod().getPeriodStatusNeedToLmt(3), missing) << record;
    }
    EXPECT_EQ(loose("{}")->genPeriod().getPeriodStatusNeedToLmt(1), (60 - 20) + (50 - 20));
}

TEST_F(Generals, GradesAndPostsHaveTheirPrices)
{
    pushBlock("3", R"({"props":{"p1":{"id":"prop1063","num":10}}})");
    const auto cost = [](const char* id, int grade, const Value& cfg = {}) {
        std::string all;
        for (const Value part : ConGenGradeBase::instance().getGenToNextGradeCost(id, grade, cfg).items())
            all += rt::textOf(part["id"], "x", part["num"], " ");
        return all;
    };
    EXPECT_EQ(cost("g1000", 2), "g1000x6 userMoneyx7 ");
    EXPECT_EQ(cost("g1000", 4), "g1000x10 prop1063x10 prop1016x15 ");
    EXPECT_EQ(cost("g1340", 14), "g1340x150 prop1016x75 ");
    EXPECT_EQ(cost("g9998", 0, json(R"({"quality":3})")), "s3x2 ");

    EXPECT_EQ(loose(R"({"exp":999})")->genGrade().getCanGenObjUpGrade(), GenGrade::GRADE_UP_GEN_LV_NOT_ENOUGH);
    const auto ready = loose(R"({"exp":1000,"srvPt":150,"govPst":5})");
    EXPECT_TRUE(ready->genGrade().canGradeUp() && ready->govPst().canGovPstLvUp());
    EXPECT_FALSE(ready->genGrade().canGradeUp(true) || ready->govPst().canGovPstLvUp(true));
    pushBlock("3", R"({"genPieces":{"g1000":2}})");
    pushBlock("9", R"({"gameMoney":50})");
    EXPECT_TRUE(ready->genGrade().canGradeUp(true) && ready->govPst().canGovPstLvUp(true));

    const auto officer = loose(R"({"srvPt":150,"govPst":1005})");
    EXPECT_EQ(rt::textOf(officer->govPst().name(), officer->maxHp()), "major800");
    for (const auto& [target, answer] : {std::pair(-1, -2), {0, 0}, {1, -3}, {2, -4}, {3, -2}})
        EXPECT_EQ(officer->govPst().getCanGenObjGovPstLvUp(target), answer) << target;
}

TEST_F(Generals, TasksOfficesAndTimeBindHim)
{
    const auto busy = loose(rt::textOf(R"({"status":20,"taskStartTime":)", noon - 90, R"(,"taskEndTime":)", noon + 10,
                                       R"(,"starSkill":{"openTS":)", noon + 10,
                                       R"(},"xiuzhengObj":{"xiuzhengTimes":3,"xiuzhengTimeTs":)", noon, "}}"));
    const auto state = [&] {
        const GenTask& task = busy->genTask();
        return rt::textOf(task.taskIndex(), " ", task.remainTime(), "/", task.totalTime(), " ", task.isFinished(), " ",
                          busy->genStar().isInOpen(), " ", busy->genAct().xiuzhengTimes());
    };
    EXPECT_EQ(state(), "1 10/100 false true 3");
    EXPECT_FALSE(busy->canFightMove());
    setNow(noon + 12 * 3600);
    EXPECT_EQ(state(), "1 -43190/100 true false 0");

    setNow(noon + 13 * 3600);
    pushGeneral("a", rt::textOf(R"({"id":"g1000","cityId":"cC4_5","oH":40,"oHTs":)", noon + 13 * 3600 - 150, "}"));
    const auto offerable = [&] { return keysOf(Term::getExtSltCallFun(&UGenList::canXianJi)); };
    EXPECT_EQ(mine("a")->oH(), 42);
    EXPECT_EQ(offerable(), "") << "the only one of his city";
    pushGeneral("b", R"({"id":"g1080","cityId":"cC4_5"})");
    pushGeneral("c", R"({"id":"g1080","cityId":"cC4_5","sword":{"id":"sabre"}})");
    EXPECT_EQ(offerable(), "ab");
    EXPECT_TRUE(mine("c")->canDes());

    UserData::update({UserData::pveKey(), "citys", "cC4_5", {}, 1, json(R"({"medicGen":"b"})")}, {.timeStamp = false});
    EXPECT_EQ(mine("a")->oH(), 44);
    EXPECT_EQ(keysOf(Term::getExtSltCallFun(&UGenList::canFightMove)), "ac");
}

TEST_F(Generals, SkillsStandInSlots)
{
    const auto general = loose(R"({"skillList":[["sk1","","sk2"],7,["sk12033"]],"skillSltIndex":5,
        "skillDtList":{"sk1":{"lv":3,"asstType":10},"sk12033":{"lv":1}}})");
    const auto shown = [](const GenSkillList::Skills& skills) {
        std::string all;
        for (const auto& one : skills)
            all += one ? rt::textOf(one->name(), ",", one->lv(), ",", one->element(), ",", one->asstType(), " ") : "- ";
        return all;
    };
    const GenSkillList& skills = general->genSkillList();
    EXPECT_EQ(shown(skills.getFightSkillList(0)), "cut,3,0,10 - shout,0,-1,-1 ");
    EXPECT_EQ(shown(skills.getFightSkillList(1)) + shown(skills.getFightSkillList(3)), "");
    EXPECT_EQ(shown(skills.defSkillVec().at(0)), "cut,0,0,-1 - ");
    EXPECT_EQ(text(skills.sltSkillIdList()), R"(["sk12033"])");
    EXPECT_TRUE(general->canMedic() && !skills.hasSkill("") && !skills.getSkill("sk9"));

    general->resetGeneral("g1080");
    EXPECT_TRUE(skills.defSkillVec().empty() && skills.sltSkillIdList().isNull() && !general->canMedic());

    const auto lender =
        loose(R"({"skillList":[["sk1"]],"skillDtList":{"sk1":{"instead":"sk12033"},"sk12033":{"lv":1}}})");
    EXPECT_FALSE(lender->canMedic());
}

TEST_F(Generals, TermsChooseAmongAllOwners)
{
    pushGeneral("a", R"({"id":"g1000","cityId":"cC4_5","cmd":70,"frc":50,"isPvpTongXing":1})");
    pushGeneral("b", R"({"id":"g1080","cityId":"cC4_6","starSkill":{"lv":2,"isClearSkill":1}})");
    pushGeneral("c", R"({"id":"g1340","cityId":"cC4_6","chiefKey":"gone","starSkill":{"lv":1}})");
    pushGeneral("d", R"({"id":"g1000","cityId":"cC4_6","chiefKey":"c"})");
    pushGeneral("h", R"({"id":"g1000","cityId":"cC9_9"})");
    pushGeneral("l", R"({"id":"g1000"})", "uG1");
    pushGeneral("p", R"({"id":"g1080","cityId":"cC9_9"})", me, UserData::pvpKey());

    const auto own = [](const auto&... terms) { return Term::getMultiTerm(Term::getPveUsrKingdom(), terms...); };
    const auto only = [](const char* key) {
        return Term::getExtSltCallFun([key](auto&, auto&, const Key& genKey, auto&) { return genKey == Key(key); });
    };
    const std::pair<Term, const char*> cases[] = {
        {{}, "abclp"},
        {Term::getPvpUsrKingdom(), "p"},
        {own(Term::getCheckHidingCityGen(), Term::getCheckHidingCityGen(false)), "abch"},
        {own(Term::getCityTerm("cC4_6"), Term::setInLegalKey("b")), "c"},
        {own(Term::getCityKeyListTerm({"cC4_6"}), Term::getCityKeyListTerm({"cC4_5"})), "a"},
        {own(Term::getGenIdListTerm({"g1000", "g1080"}), Term::getGenKeyListTerm({"b", "c"})), "b"},
        {own(Term::getSexTerm(0), Term::getRoleTypeTerm(0), Term::getIsGenStar(0)), "a"},
        {own(Term::getQltLmtArea(3), Term::getQltLmtArea(-1, 3), Term::setLvLmt(9), Term::setGradeLmt(9)), "c"},
        {own(Term::setPeriodLmt(1)), "a"},
        {own(Term::getIsGenTongxing(0)), "bc"},
        {own(Term::getIsGenStarOpen(0)), "a"},
        {own(Term::getIsGenStarOpen(1), Term::getIsGenClearFM(1)), "c"},
        {own(Term::getIsGenStarOpen(1), Term::getSexTerm(1), Term::getIsGenStarLv(2)), "b"},
        {own(only("a"), only("c")), "c"},
    };
    for (const auto& [term, keys] : cases)
        EXPECT_EQ(keysOf(term), keys) << "case " << &term - &cases[0].first;
    EXPECT_EQ(store.getGenNum("g1000"), 4);
    EXPECT_EQ(store.getGenNum("g1000", UserData::pveKey(), me), 3);
    EXPECT_EQ(mine("p")->area(), UserData::pvpKey());
}

TEST_F(Generals, AreSortedInSevenOrders)
{
    const auto rested = rt::textOf(R"(,"tlLastTime":)", noon, "}");
    pushGeneral("a", R"({"id":"g1000","cityId":"cC4_6","frc":90,"tl":2,"timeStamp":3)" + rested);
    pushGeneral("b", R"({"id":"g1080","cityId":"cC4_5","frc":50,"tl":9,"timeStamp":1)" + rested);
    pushGeneral("c", R"({"id":"g1340","cityId":"cC4_6","frc":10,"tl":1,"timeStamp":2)" + rested);
    const auto sorted = [&](int order) { return keysOf(Term::getSortTerm(order)); };
    const char* orders[] = {"cab", "abc", "cab", "bac", "bca", "bca", "acb", "abc"}; // the last is no order
    for (int order = 0; order < 8; ++order)
        EXPECT_EQ(sorted(order), orders[order]) << order;

    Term::setSortSuperCitys("cC4_5");
    EXPECT_EQ(sorted(Term::SORT_TYPE_CITY), "bca");
    Term::clearSortPms();
    EXPECT_EQ(sorted(Term::SORT_TYPE_CITY), "cab");

    pushGeneral("a", R"({"id":"g1000","reName":"陸","timeStamp":4})");
    pushGeneral("b", R"({"id":"g1080","reName":"Bob","timeStamp":4})");
    pushGeneral("c", R"({"id":"g1340","reName":"王","timeStamp":4})");
    ApplicationConfigure::LANGUAGE = ApplicationConfigure::LANGUAGE_TRADITIONAL;
    EXPECT_EQ(sorted(Term::SORT_TYPE_NAME), "cba") << "by strokes; and one without a key keeps his place";
}

TEST_F(Generals, WhatIsIllegalIsReportedSlowlyAndOnlyWithTables)
{
    pushGeneral("x", R"({"id":"g0"})", "uG1");
    pushGeneral("late", rt::textOf(R"({"id":"g1000","endTimeStamp":)", noon - 1, "}"));
    pushGeneral("last", rt::textOf(R"({"id":"g1000","endTimeStamp":)", noon, "}"));
    EXPECT_FALSE(mine("late"));
    EXPECT_EQ(keysOf({}) + keysOf({}), "lastlast");
    for (const char* key : {"a", "b", "a"}) {
        pushGeneral(key, R"({"id":"g1000","cloth":{"id":"rags"}})");
        EXPECT_FALSE(mine(key)->genEquList().cloth());
    }
    EXPECT_EQ(rt::replaceAll(sentIn(200), UserData::pveKey().text(), "home"),
              R"(30:100{"type":1,"genArea":"home","genKey":"b"} 60:100{"type":1,"genArea":"home","genKey":"a"} )"
              R"(80:38{"act":"checkErrGenAndDelete","genArea":"home","genKey":"late"} )");

    given("propCon", R"({"ver":2})");
    EXPECT_FALSE(mine("a")->genEquList().cloth());
    BINgenCon::clear();
    EXPECT_EQ(keysOf({}), "");
    EXPECT_EQ(sentIn(200), "");
}
