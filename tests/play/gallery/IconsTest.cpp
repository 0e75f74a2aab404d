// The things of the game as the player sees them: icons, cards, costs and rewards, and players.
#include "basic/component/cirIcon/BtnCirIcon.h"
#include "basic/component/cirIcon/GenCIconBtn.h"
#include "basic/component/city/CityIcon.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/general/GenCard.h"
#include "basic/component/general/GenGradeItem.h"
#include "basic/component/general/GenMinorIcon.h"
#include "basic/component/general/GenNameCard.h"
#include "basic/component/general/GenStatusList.h"
#include "basic/component/genpiece/GenPieceIconMultiGroup.h"
#include "basic/component/good/GoodIconMultiGroup.h"
#include "basic/component/icon/ModIcon.h"
#include "basic/component/player/HeadUidIconItem.h"
#include "basic/component/player/PLogTStamp.h"
#include "basic/component/player/PName.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/component/player/UidIconItem.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/rwd/RwdCmptCards.h"
#include "basic/component/sani/HalfBody.h"
#include "basic/component/skill/SkillCardList.h"
#include "basic/component/smallIcons/SmallIcons.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "tests/play/gallery/Owner.h"
#include "tests/play/gallery/Page.h"

using namespace game;
using namespace page;
using namespace owner;

namespace {

using Line = std::vector<rt::Ref<rt::Node2D>>;

template <class Widget, class Fill>
rt::Ref<Widget> filled(Fill fill)
{
    const auto widget = keep(Widget::borrow());
    fill(*widget);
    return widget;
}

rt::Ref<GenIcon> genIcon(const rt::Ref<General>& general, int sizeType, int uiType = GenIcon::UI_TYPE0)
{
    return filled<GenIcon>([&](GenIcon& icon) { icon.resetGenIcon(general, sizeType, uiType); });
}

rt::Ref<ObjIcon> objIcon(const rt::Value& record, int sizeType = IconBase::SIZE_TYPE11)
{
    return filled<ObjIcon>([&](ObjIcon& icon) { icon.resetObjIcon(record, sizeType); });
}

rt::Ref<GenPiece> pieces(const char* genId, int num)
{
    const auto piece = GenPiece::getObject(NAME);
    piece->resetGenPiece(genId, num);
    return piece;
}

rt::Ref<Good> good(const char* id)
{
    const auto view = Good::getObject(NAME);
    view->resetGood(id);
    return view;
}

// --- Icons

rt::Ref<rt::Sprite> generals()
{
    Part part("GenIcon");
    part.line({genIcon(recruit("g1001"), 1), genIcon(recruit("g1013", R"({"grade": 3, "exp": 9000})"), 1),
               genIcon(recruit("g1340", R"({"grade": 6, "mh": {"times": 2}, "starSkill": {"lv": 3}})"), 1)},
              30);
    const auto named = genIcon(recruit("g1080", R"({"isPvpTongXing": 1, "grade": 12})"), 1, GenIcon::UI_TYPE1);
    named->setName();
    named->setExtText("已上阵");
    const auto grey = genIcon(General::ofId("g1122"), 2), nobody = genIcon({}, 2);
    grey->setIconGray(true);
    nobody->setAnonymousIcon();
    part.line({named, grey, nobody, genIcon(General::ofId("g1016"), 3), genIcon({}, 3)}, 20);
    Line marked;
    for (const auto mark : {&IconBase::setTick, &IconBase::setEditSign, &IconBase::setLockSign, &IconBase::setPlusSign})
    {
        const auto icon = genIcon(mark == &IconBase::setPlusSign ? nullptr : General::ofId("g1000"), 2);
        ((*icon).*mark)();
        marked.push_back(icon);
    }
    marked.push_back(filled<GenNameCard>([](GenNameCard& card) { card.resetGenNameCard("贺兰朔风", 2); }));
    part.line(marked);
    return part.sprite;
}

rt::Ref<rt::Sprite> things()
{
    Part part("ObjIcon · PropIcon · GenPieceIcon");
    Line equipment, others;
    for (const auto& [id, row] : ConPart{"propCon"}().entries())
        if (row["mainType"] == Prop::MAIN_TYPE_EQUIP && row["quality"] == int(equipment.size()) + 1 &&
            equipment.size() < 4)
        {
            const auto icon = objIcon(rt::record({{"type", 3}, {"id", id.text()}, {"num", 1}}));
            if (equipment.size() == 2) icon->setGYSign(), icon->setSLDSign();
            if (equipment.size() == 3) icon->setYLSign(), icon->setLeftUpVTF("专属");
            equipment.push_back(icon);
        }
    part.line(equipment, 20);
    for (const auto& record :
         json(R"([{"type": 9, "id": "gameMoney", "num": 1250000}, {"type": 3, "id": "prop1011", "num": 8},
        {"type": 301, "id": "g1055", "num": 1}])")
             .items())
        others.push_back(objIcon(record));
    others.push_back(filled<GenPieceIcon>([](GenPieceIcon& icon) {
        icon.resetGenPieceIcon(pieces("g1080", 200), IconBase::SIZE_TYPE11);
        icon.setNewGenSign();
    }));
    part.line(others, 20);
    return part.sprite;
}

rt::Ref<rt::Sprite> places()
{
    Part part("GoodIcon · CityIcon · ModIcon");
    const auto soon =
        filled<GoodIcon>([](GoodIcon& icon) { icon.resetGoodIcon(good("s2001"), 11), icon.setPreView(); });
    const auto city = UCityList::instance().getCity(UserData::pveKey(), "cC4_5");
    part.line({filled<GoodIcon>([](GoodIcon& icon) { icon.resetGoodIcon(good("s4001"), 11); }), soon,
               filled<CityIcon>([&](CityIcon& icon) { icon.resetCityIcon(city, 11); })},
              20);
    Line features;
    for (int type = 0; type <= ModIcon::YAN_WU_TAI; ++type)
        features.push_back(filled<ModIcon>([&](ModIcon& icon) { icon.resetModIcon(type, IconBase::SIZE_TYPE4); }));
    part.line(features, 4);
    return part.sprite;
}

rt::Ref<rt::Sprite> slots()
{
    Part part("GenMinorIcon · SmallIcons");
    Line cells, posts;
    for (const auto& cell : std::span(GenEquList::TOTAL_EQU_CELL_LIST).first(5))
        cells.push_back(filled<GenMinorIcon>([&](GenMinorIcon& slot) { slot.init(GenMinorIcon::EQU, 104, cell); }));
    part.line(cells);
    for (const bool isHeld : {true, false})
        posts.push_back(filled<GenMinorIcon>([&](GenMinorIcon& slot) {
            slot.init(GenMinorIcon::GEN, 120);
            isHeld ? slot.refreshCityGeneralNew(General::ofId("g1342")) : slot.refreshCityUnGeneralNew(4);
        }));
    const auto states = rt::make<SmallIcons>();
    states->reset({{0, "副"}, {0, "兵"}, {2, "偏"}, {0, "弓"}, {1, "裨"}, {2, "甲"}, {1, "牙"}, {2, "骑"}});
    posts.push_back(states);
    part.line(posts, 24);
    return part.sprite;
}

rt::Ref<rt::Sprite> portraits()
{
    Part part("HalfBody");
    Line line;
    for (const char* id : {"g1055", "g1342"})
        line.push_back(filled<HalfBody>([&](HalfBody& body) { body.resetHalfBody(id), body.resetWH(240, 270); }));
    part.line(line);
    return part.sprite;
}

Parts icons() { return {generals(), things(), places(), portraits(), slots()}; }

// --- Cards

rt::Ref<GenCard> genCard(const rt::Ref<General>& general)
{
    return filled<GenCard>([&](GenCard& card) { card.resetCard(general); });
}

rt::Ref<rt::Sprite> generalCards()
{
    Part part("GenCard");
    const auto now = game::now();
    const auto lit = genCard(recruit("g1055", R"({"grade": 2})"));
    lit->setGenCardStyle(0);
    part.line({lit, genCard(recruit("g1000", rt::textOf(R"({"status": 10, "taskEndTime": )", now + 4000, "}"))),
               genCard(recruit("g1014", R"({"status": 10, "taskEndTime": 1})"))},
              30);
    const auto chosen = genCard(recruit("g1115", R"({"exp": 900000, "srvPt": 90000})")),
               tired = genCard(recruit("g1002", rt::textOf(R"({"oH": 65, "oHTs": )", now, "}")));
    tired->setGenCardStyle(GenCard::STYLE_NUMBERED, 3);
    part.line({chosen, tired, genCard({})}, 30);
    return part.sprite;
}

rt::Ref<rt::Sprite> thingCards()
{
    Part part("GoodCard · GenPieceCard");
    Line goods, owned;
    for (const char* id : {"s1001", "s3001", "s4001"})
        goods.push_back(filled<GoodCard>([&](GoodCard& card) { card.resetGoodCard(good(id)); }));
    part.line(goods);
    for (int state = 0; const char* id : {"g1017", "g1122", "g1013"})
        owned.push_back(filled<GenPieceCard>([&](GenPieceCard& card) {
            card.resetGenPieceCard(pieces(id, 30));
            card.setBackState(state++);
            if (state == 1) card.setTJSign();
        }));
    part.line(owned);
    return part.sprite;
}

rt::Ref<rt::Sprite> skills()
{
    Part part("SkillCardList · GenStatusList");
    const auto general = recruit("g1080");
    const auto row = rt::make<SkillCardList>();
    row->refreshSkillList(general, 0, true);
    row->setSelect(true);
    for (std::size_t i = 0; const char* learnt : {R"({"lv": 5})", R"({"lv": 1, "asstType": 0, "lock": 1})"}) {
        const auto card = row->skillListVec()[i++];
        if (const auto skill = card->fightSkill()) skill->resetFightSkill(rt::Key(skill->id()), json(learnt));
        card->refresh(rt::Ref(card->fightSkill()));
    }
    const auto rise = rt::make<GenGradeItem>();
    rise->setData("统率", 120, 480, 135, 510);
    part.line({row});
    part.line({filled<GenStatusList>([&](GenStatusList& list) { list.resetGenStatusList(general); })});
    part.line({rise});
    return part.sprite;
}

rt::Ref<rt::Sprite> rewards()
{
    Part part("CostCmpt · RwdCmpt · RwdCmptCards");
    const rt::Value list =
        json(R"([{"type": 9, "id": "gameMoney", "num": 125000}, {"type": 3, "id": "prop1016", "num": 3},
        {"type": 300, "id": "g1080", "num": 20}])");
    const auto cost = keep(CostCmpt::borrow());
    cost->setShowTitle(true);
    cost->resetItems(list, false, true);
    part.line({cost});
    part.line({filled<RwdCmpt>([&](RwdCmpt& row) { row.resetItems(list, 0.5); })});
    part.line({filled<RwdCmptCards>([&](RwdCmptCards& row) { row.resetItems(list); })});
    return part.sprite;
}

rt::Ref<rt::Sprite> grid()
{
    Part part("GenPieceIconMultiGroup");
    std::vector<rt::Ref<GenPiece>> all;
    for (const char* id : {"g1001", "g1013", "g1100", "g1200", "g1300", "g1301", "g1302"})
        all.push_back(pieces(id, 12));
    const auto group = keep(GenPieceIconMultiGroup::borrow());
    group->setScrollBase(columnWidth, 290);
    group->resetGenPieceIconGroup(all);
    part.line({group});
    return part.sprite;
}

Parts cards() { return {generalCards(), thingCards(), rewards(), skills(), grid()}; }

// --- Players

Parts players()
{
    UsrInfoList::instance().resetUsrInfoList(json(R"([{"uid": "AA1f90000007", "nickName": "江上客", "iconId": 1010,
        "vipLv": 12, "showVip": 1, "ownCityNum": 17}])"));
    Part heads("PlayerHead · UidIcon"), names("PName · PLogTStamp · UidIconItem"), buttons("BtnCirIcon · GenCIconBtn");
    const auto other = keep(PlayerHead::borrow("AA1f90000007", CirIconBase::SIZE_TYPE2));
    other->showOrHideUsrName(true);
    const rt::Value role = json(R"({"uid": "AA1f10000001", "nick": "陆望舒", "icon": "1005", "vipLv": 3})");
    heads.line({keep(PlayerHead::borrow(uid)), other, keep(PlayerHead::borrow(PlayerHead::ANO_ID, 1)),
                filled<UidIcon>([&](UidIcon& icon) { icon.resetUseIcon(role, 1); })},
               36);
    names.line(
        {filled<PName>([](PName& name) { name.resetPlayerName("AA1f90000007", PName::STYLE_DOWN_PUB_WIN_TITLE, 1); })});
    names.line({filled<PLogTStamp>([](PLogTStamp& seen) { seen.resetPlayerLonInOutTime("AA1f90000007", {}, 1); })});
    names.line({filled<UidIconItem>([&](UidIconItem& row) { row.resetUseIcon(role), row.setSelected(true); })});
    names.line({filled<HeadUidIconItem>([&](HeadUidIconItem& button) { button.resetUseIcon(role); })});
    Line row;
    for (int type = 0; const char* caption : {"出战", "武将", "刺探", "资源", "调兵", "迁城", "观战", "盟战", "宣战",
                                              "奇袭", "刷新", "演武", "封侯"})
    {
        row.push_back(filled<BtnCirIcon>([&](BtnCirIcon& button) { button.resetBtnCirIcon(type++, caption); }));
        if (row.size() == 5) buttons.line(std::exchange(row, {}));
    }
    row.push_back(filled<GenCIconBtn>([](GenCIconBtn& face) { face.resetCirIconBtn(General::ofId("g1080")); }));
    buttons.line(row);
    return {heads.sprite, names.sprite, buttons.sprite};
}

} // namespace

TEST(Gallery, Icons) { show(1940, 800, "icons", &icons, &logInAt); }

TEST(Gallery, Cards) { show(1940, 960, "cards", &cards, &logInAt); }

TEST(Gallery, Players) { show(1940, 460, "players", &players, &logInAt); }
