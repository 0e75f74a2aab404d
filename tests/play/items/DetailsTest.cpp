// The pop-ups about things, and the picker of items.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Goods.h"
#include "sections/message/MsgBox.h"
#include "sections/prop/ObjIconDetail.h"
#include "sections/prop/PropDetail.h"
#include "sections/prop/PropSltWindow.h"
#include "tests/play/items/Keeper.h"

using namespace game;
using rt::Value;

namespace {

struct ItemDetails : Keeper
{};

} // namespace

TEST_F(ItemDetails, OpenFromEachKindOfRewardIcon)
{
    const Value rewards = rt::json::parse(R"([{"type":3,"id":"prop1008","num":77}, {"type":3,"id":"prop21011","num":1},
        {"type":9,"id":"food","num":5}, {"type":300,"id":"g1115","num":2}, {"type":301,"id":"g1014","num":1}])");
    const std::pair<const char*, const char*> saysAndNot[]{{"库中现有：5", "品阶"},
                                                           {"品阶：1", "属性上限"},
                                                           {"粮草先行", "库中现有"},
                                                           {"属性上限", "库中现有"},
                                                           {"属性上限", "品阶"}};
    MsgBox::addRwdMsg("赏", "test", MsgPm::getCustRwd(rewards));
    for (int i = 0; const auto& [says, notThat] : saysAndNot) {
        act(rt::textOf("tap RwdCmpt::icon", i++, "\nuntil screen PropMiniDetail\nrest\ncheck"));
        EXPECT_TRUE(reads(says) && !reads(notThat)) << says;
        act("back\nuntil screen MsgBox");
    }

    act("tap RwdCmpt::icon0\nuntil screen PropMiniDetail");
    EXPECT_FALSE(Sections::show(PropDetail::NAME, "test", PropDetail::createJustShowParam(item("prop1008"))));
    act("frames 10\nuntil screen PropMiniDetail\nback\nback\nuntil screen PropDetail"); // it has waited
}

TEST_F(ItemDetails, OfferWhatTheItemAllowsAndOnlyTellTheOpener)
{
    give("prop1401");
    act("frames 30"); // or, on the full minute, a whole day would be left
    std::string heard;
    const auto hear = rt::handler(this, [&](const rt::Ref<Prop>& prop, const std::string& action) {
        heard += rt::textOf(action, " ", prop->id(), ";");
    });
    for (const auto& [id, button] : {std::pair{"prop21011", "出售"}, {"prop1401", "使用"}, {"prop1033", "确定"}}) {
        Sections::show(PropDetail::NAME, "test", PropDetail::createNormalParam(item(id), hear, "另有一言"));
        act("until text 另有一言");
        EXPECT_EQ(reads("剩余时间：23小时5"), id == std::string("prop1033")); // its end is cut to the minute
        act(rt::textOf("tap ", button));
        EXPECT_EQ(Sections::clearSection(PropDetail::NAME), button != std::string("确定"));
    }
    EXPECT_EQ(heard, "sell prop21011;use prop1401;");

    const auto take = R"(control {"take": {"uid": "@", "costs": {"type": 3, "id": "prop1401", "num": 1}}})";
    give("prop1401");
    Sections::show(PropDetail::NAME, "test", PropDetail::createNormalParam(item("prop1401")));
    act(rt::textOf("until text 库中现有：2\n", take, "\nuntil text 库中现有：1\n", take, "\nuntil closed PropDetail"));
}

TEST(Vouchers, StandInForGoldAsFarAsTheyGo)
{
    const Value cost = GRwdCost::addUMoneyToParam(300);
    for (const auto& [held, paid] :
         {std::pair{0, "userMoney300"}, {120, "userMoney180prop7102120"}, {500, "prop7102300"}})
    {
        std::string told;
        for (const Value entry : rules::withVouchers(cost, held).items())
            told += rt::textOf(entry["id"], entry["num"]);
        EXPECT_EQ(told, paid);
    }
}

TEST_F(ItemDetails, ThePickerKeepsItsMaximumAndTellsOnlyOfTaps)
{
    auto& picker = PropSltWindow::instance();
    const PropSltWindow::Props offered{item("prop1008"), item("prop1012"), item("prop1023"), item("prop4001"),
                                       item("prop21011")};
    std::string heard;
    const auto noting = [&](const char* what) { return rt::handler(this, [&heard, what] { heard += what; }); };
    const auto chosen = [&] {
        std::string ids;
        for (const auto& prop : picker.selectVec())
            ids += prop->id().text().substr(4) + " ";
        return ids;
    };
    const auto isNoEquipment = rt::handler(this, [](const rt::Ref<Prop>& prop) { return !prop->isEquip(); });
    ASSERT_TRUE(Sections::show(PropSltWindow::NAME, "test",
                               PropSltWindow::createParam(offered, 3, "上", "下", noting("change "), noting("sure "),
                                                          noting("cancel "), isNoEquipment, noting("other "))));
    for (const auto& preset : {offered[0], offered[0], offered[4], item("prop1000")})
        picker.setPropSelected(preset);
    EXPECT_EQ(chosen() + heard, "1008 ");

    for (const char* id : {"prop1012", "prop21011", "prop1023", "prop4001"})
        tapCard(id);
    EXPECT_EQ(chosen(), "1012 1023 4001 ");
    tapCard("prop1023");
    act("tap KivMltUiItem::addSign\ntap 确定\ntap 取消");
    EXPECT_EQ(chosen() + heard, "1012 4001 change change change change other sure cancel ");

    heard.clear();
    MsgBox::addMsg("且慢", PropSltWindow::NAME);
    act("until screen MsgBox\nback\nuntil screen PropSltWindow");
    EXPECT_EQ(chosen(), "");
    act("back\nuntil closed PropSltWindow");
    EXPECT_EQ(heard, "");
}
