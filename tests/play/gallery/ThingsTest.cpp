// How icons, cards, rows and the widgets of players follow what they are bound to.
#include "basic/LocalResPath.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/general/GenCard.h"
#include "basic/component/good/GoodIconMultiGroup.h"
#include "basic/component/player/PName.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/component/player/UidIconItem.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "tests/play/gallery/Gallery.h"
#include "tests/play/gallery/Owner.h"
#include "utils/data/Base64.h"

using namespace game;
using namespace owner;

namespace {

// Puts widgets on a 720 by 1280 stage and checks which texts, textures and sizes they show as
// their data changes. The fixture logs a small player in before a test and expects, when the test
// is over, that nothing was reported. Tests borrow widgets through put, change data by recruit,
// pushBlock, UserData or a direct reset, step the driver where a change needs frames to be drawn,
// and read the outcome with textsIn and picturesIn.
struct Things : testing::Test
{
    Things() { logInAt(*gallery); }
    // The login's own reports were cleared in logInAt, so only what the test itself caused counts
    // here.
    ~Things() override { EXPECT_EQ(gallery->reports, ""); }

    // The stage gets a reference while the caller holds the loan. A test's locals go before the
    // fixture does, so loans end while the gallery still exists.
    template <class Widget, class... Args>
    rt::Borrowed<Widget> put(const Args&... args)
    {
        auto widget = Widget::borrow(args...);
        gallery->stage()->addChild(widget.ref());
        return widget;
    }
    void tap(const rt::Point& place, int frames = 2) const
    {
        driver.tap(place.x, place.y);
        driver.step(frames);
    }

    const rt::Ref<Gallery> gallery = rt::make<Gallery>(720, 1280);
    // Has to stand after gallery: members are initialised in the order of declaration, and this
    // one refers into it.
    rt::Driver& driver = gallery->driver;
};

// Unlike textsIn it does not skip invisible nodes, so a hidden picture counts as well. The space
// after each name lets a test look for a run of pictures in drawing order.
std::string picturesIn(const rt::Node2D& node)
{
    if (const auto* image = dynamic_cast<const QmImage*>(&node)) return image->textureName().text() + " ";
    std::string names;
    if (const auto* sprite = dynamic_cast<const rt::Sprite*>(&node))
        for (const auto& child : sprite->children())
            names += picturesIn(*child);
    return names;
}

bool has(const std::string& all, std::string_view part) { return all.find(part) != std::string::npos; }

// A blank square as JPEG in base64, the form in which a player's own picture arrives.
std::string uploadOf(int side) { return Base64::encodeByteArray(rt::encodeJpeg(*rt::make<rt::Bitmap>(side, side))); }

} // namespace

TEST_F(Things, AnIconShowsWhatItsSizeAllowsAndForgetsAllAtAReset)
{
    const auto general = recruit("g1017", R"({"grade": 6, "isPvpTongXing": 1, "mh": {"times": 100}})");
    const auto icon = put<GenIcon>();
    // Each row gives a size type and whether the level picture, the stars and the two signs are
    // expected at that size.
    for (const auto& [sizeType, level, stars, signs] : {std::tuple{1, true, true, true},
                                                        {14, true, true, true},
                                                        {7, true, false, true},
                                                        {2, false, false, true},
                                                        {3, false, false, false}})
    {
        icon->resetGenIcon(general, sizeType);
        // Must have no effect: the width checked below is that of the size type, not 5.
        icon->setWidth(5);
        const std::string pictures = picturesIn(*icon);
        EXPECT_EQ(has(pictures, "icon_mo2"), level) << sizeType;
        EXPECT_EQ(has(pictures, "Icon_Star1 Icon_Star1 Icon_Star0"), stars) << sizeType;
        EXPECT_EQ(has(pictures, "gstar_unopen") && has(pictures, "icon_word_tong"), signs) << sizeType;
        EXPECT_NEAR(icon->width(), UiBaseConfig::getIconWidth(sizeType), 1e-9);
    }
    icon->resetGenIcon(general, 1);
    icon->setName();
    icon->setPld(35);
    icon->setTick();
    icon->setUpAni();
    icon->setExtText("x");
    EXPECT_TRUE(has(textsIn(*icon), "1|贺兰朔风|疲劳35|x|")) << textsIn(*icon);
    // The general goes, and with him whatever the five setters above have added. Pictures and
    // texts are compared as one string, so a single leftover fails.
    icon->setGeneral({});
    EXPECT_EQ(picturesIn(*icon) + textsIn(*icon), "HeadBk0_Square ");
}

TEST_F(Things, ACardShowsAGeneralFreeOnATaskThatEndsAndInAPost)
{
    const auto now = game::now();
    const auto free = recruit("g1001"),
               busy = recruit("g1002", rt::textOf(R"({"status": 40, "taskEndTime": )", now + 3, "}"));
    const auto card = put<GenCard>();
    rt::Ref<General> tapped;
    card->setCallBackFun(rt::handler(gallery.get(), [&](const rt::Ref<General>& general) { tapped = general; }));
    card->resetCard(busy, "key");
    EXPECT_TRUE(has(textsIn(*card), "00:00:03|") && has(textsIn(*card), "差事在身")) << textsIn(*card);
    // These frames have to carry the clock past the end of the task, upon which the card changes
    // its words by itself, without another reset.
    driver.step(60);
    EXPECT_TRUE(has(textsIn(*card), "差事已了") && !has(textsIn(*card), "00:")) << textsIn(*card);

    // The same card is used again, so that anything left of the busy general's task would show.
    card->resetCard(free);
    EXPECT_FALSE(has(textsIn(*card), "差事") || has(picturesIn(*card), "djt_"));
    tap({40, 60});
    EXPECT_EQ(tapped, free);
    // A copy, so that the general's own record stays as it was until the update delivers the
    // change.
    const rt::Value record = rt::deepCopy(free->genObj());
    record.set("tl", 7);
    UserData::update({free->area(), "roles", free->genKingdomSaveKey(), free->genKey(), 124, record},
                     {.rewrite = true});
    driver.step(2);
    EXPECT_TRUE(has(textsIn(*card), "|7|")) << textsIn(*card);

    // Both posts name the same general, yet the card is expected to show one title only. The city
    // is written to directly, hence the reset that follows.
    for (const char* post : {"bizSec", "agricSec"})
        free->city()->cityObj().set(post, rt::array({free->genKey().text()}));
    card->resetCard(free);
    EXPECT_TRUE(has(textsIn(*card), "司农") && !has(textsIn(*card), "司市")) << textsIn(*card);
}

TEST_F(Things, ACostTellsWhatIsShortAndItsNameAtATap)
{
    const rt::Value costs = json(R"([{"type": 3, "id": "prop1016", "num": 3}, {"type": 300, "id": "g1080", "num": 200},
                                     {"type": 9, "id": "food", "num": 250000}])");
    const auto row = put<CostCmpt>();
    row->resetItems(costs, false, true);
    // Login gave one prop1016, so 1 of 3 is red; 200 pieces of 200 are just enough and stay plain.
    // Food shows only its price, shortened from 250000.
    EXPECT_EQ(textsIn(*row), "3/<#ff0000>1</#>|200/200|25万|");
    tap({10, 10});
    EXPECT_TRUE(has(textsIn(*row), "晋阶令"));
    // The name stays for a while after the tap and has to be gone after 51 further frames.
    driver.step(51);
    EXPECT_FALSE(has(textsIn(*row), "晋阶令"));

    row->setWidth(5); // not even one fits
    row->resetItems(costs, true);
    EXPECT_EQ(textsIn(*row), "3|200|250000|");
    // An item wider than the row still gets a line of its own, so three items make three lines.
    EXPECT_EQ(row->height(), 3 * row->items()[0]->height());
}

TEST_F(Things, RowsSayNoneForABadListAndDimWhatIsLacking)
{
    const rt::Value two = json(R"([{"type": 9, "id": "food", "num": 40}, {"type": 9, "id": "food", "num": 41}])");
    const auto rewards = put<RwdCmpt>();
    const auto cost = put<CostCmpt>();
    // The last list has one good entry and one without num: a single bad entry makes the whole
    // list count as none.
    for (const char* bad : {"null", "[]", R"([{"type": 9, "id": "food", "num": 1}, {"type": 9, "id": "food"}])"}) {
        // Filled afresh before each bad list, so that the word for none has to replace icons
        // already shown.
        rewards->resetItems(two);
        cost->resetItems(two);
        rewards->resetItems(json(bad));
        cost->resetItems(json(bad));
        EXPECT_EQ(textsIn(*rewards) + textsIn(*cost), "无|无|") << bad;
    }
    rewards->resetItems(two, 0.6);
    rewards->setIconLackAlpha(1);
    EXPECT_EQ(rewards->objIconVec()[0]->alpha(), 1);
    // The player holds 40 food: the first entry asks for exactly that, the second for one more and
    // is dimmed.
    EXPECT_EQ(rewards->objIconVec()[1]->alpha(), 0.6);

    const auto& size = UiBaseConfig::iconSize(4);
    // One more than two full lines hold, which forces a third: three icons high, with a space
    // above, below and between.
    const rt::Value many = rt::array(std::vector(std::size_t(2 * size.col + 1), two[0]));
    rewards->resetItems(many);
    EXPECT_NEAR(rewards->height(), 3 * size.width + 4 * size.dis, 1e-6);
    // As a line the same icons no longer wrap: the height is that of one icon and its two spaces.
    rewards->resetRwdCmpt(RwdCmpt::LINE, many);
    EXPECT_NEAR(rewards->height(), size.width + 2 * size.dis, 1e-6);
    EXPECT_EQ(rewards->width(), UiBaseConfig::standardWidth1());
}

TEST_F(Things, AGridDrawsOnlyTheCardsInViewAndLetsGoOfEach)
{
    const auto good = Good::getObject("Things");
    good->resetGood("s1001");
    int drawn = 0, gone = 0;
    std::string touched;
    const auto grid = put<GoodIconMultiGroup>();
    // A view one and a half cards high touches two rows, which is why two full rows are expected
    // to be drawn.
    grid->setScrollBase(720, 1.5 * UiBaseConfig::getCardHeight());
    grid->setIconDyExtCallFun(
        rt::handler(gallery.get(),
                    [&](KivMltUiItem& cell) { drawn += CardGrid::cardOf<GoodCard>(cell)->good() == good; }),
        rt::handler(gallery.get(), [&] { ++gone; }),
        rt::handler(gallery.get(), [&](const rt::Key& key) { touched = key.text(); }));
    grid->resetGoodIconGroup(std::vector(40, good));
    driver.step(6);
    EXPECT_EQ(drawn, 2 * UiBaseConfig::getCardCol());
    tap({120, 120});
    EXPECT_EQ(touched, "icon_s1001");
    // Far past the end of 40 goods. New cards must appear, but fewer than 20 in all, so the rows
    // jumped over were never drawn.
    grid->setItemY(-1e6);
    driver.step(6);
    EXPECT_GT(drawn, 2 * UiBaseConfig::getCardCol());
    EXPECT_LT(drawn, 20);
    grid->resetGoodIconGroup({});
    // Clearing the list releases the cards still in view; with those that scrolled out, releases
    // equal drawings.
    EXPECT_EQ(gone, drawn);
    EXPECT_FALSE(grid->visible());
}

TEST_F(Things, ANameIsEmptyUntilTheServerHasToldOfThatPlayer)
{
    const auto name = put<PName>(), system = put<PName>();
    auto head = put<PlayerHead>(std::string("AA1f90000001"));
    head->showOrHideUsrName(true);
    name->resetPlayerName("AA1f90000002", PName::STYLE_MAIL_SENDER_NAME);
    // Replaces the player asked for just before, so the answer about that one must leave this name
    // empty.
    name->resetPlayerName("AA1f90000001", PName::STYLE_MAIL_SENDER_NAME, 0, "<", ">", "system");
    // This uid needs no answer: the last argument is shown in the brackets at once.
    system->resetPlayerName("Sys", PName::STYLE_MAIL_SENDER_NAME, 0, "<", ">", "system");
    const auto answer = [&](const char* records) {
        UsrInfoList::instance().resetUsrInfoList(json(records));
        driver.step(2);
    };
    answer(R"([{"uid": "AA1f90000002", "nickName": "another"}])");
    EXPECT_EQ(name->text() + system->text() + textsIn(*head), "<><system>");
    EXPECT_TRUE(head->idDef());
    answer(R"([{"uid": "AA1f90000001", "nickName": "江上客", "vipLv": 4, "showVip": 1}])");
    // The name ends at the bracket; a4 and the second name are the head's, from vipLv and
    // nickName.
    EXPECT_EQ(name->text() + textsIn(*head), "<江上客>a4|江上客|");
    EXPECT_FALSE(head->idDef());

    head = put<PlayerHead>(std::string(uid));
    // For the player himself the head follows his own block, with no answer from UsrInfoList.
    pushBlock("9", R"({"iconId": 1007})");
    EXPECT_TRUE(has(picturesIn(*head), "u1007"));
}

TEST_F(Things, AHeadThatCannotBeTrustedIsAnonymous)
{
    const auto icon = put<UidIcon>();
    // Passes the head as a string, where the first reset below gives a number, and returns the
    // texture name the inner picture ends up with.
    const auto show = [&](const std::string& head) {
        icon->resetUseIcon(rt::record({{"icon", head}}));
        driver.step();
        return icon->iconImg()->icon0()->textureName().text();
    };
    icon->resetUseIcon(json(R"({"icon": 1003, "vipLv": 5})"));
    EXPECT_EQ(textsIn(*icon), "a5|");
    EXPECT_EQ(show("1003"), "textures/userIcon/u1003.atf");
    // The record made by show has no vipLv, so the text of the reset before must be gone.
    EXPECT_EQ(textsIn(*icon), "");
    // A picture decoded from an upload has no texture name, which tells it from the anonymous one.
    EXPECT_EQ(show(uploadOf(64)), "");
    // Among these are an unknown short id, a path, text that decodes to no picture, a JPEG cut
    // short, one of 600 a side and one with a long tail. All end in the same anonymous picture.
    for (const std::string& bad :
         {std::string(), std::string("77"), std::string("/../../genIcon/gh1000"), std::string(200, 'A'),
          uploadOf(64).substr(0, 120), uploadOf(600), uploadOf(64) + std::string(300'000, 'A')})
        EXPECT_EQ(show(bad), LocalResPath::getAnonIconPath(1)) << bad.substr(0, 30);
}

TEST_F(Things, ARoundIconShrinksWhileHeldAndDropsAHastyClick)
{
    const auto icon = put<UidIcon>();
    int clicks = 0;
    icon->resetUseIcon({});
    icon->setMouseEvtFun(rt::handler(gallery.get(), [&] { ++clicks; }));
    // Measured in the icon's own coordinates, where the shrinking of the picture inside it can be
    // seen.
    const auto picture = [&] { return icon->iconImg()->boundsIn(*icon).width; };
    const double whole = picture();
    driver.press(50, 50);
    driver.step(6);
    EXPECT_NEAR(picture() / whole, 0.92, 1e-6);
    driver.release(50, 50);
    driver.step();
    // Comes one frame after the release, which was the first click, and is dropped. After the six
    // frames here the next tap counts again.
    tap({50, 50}, 6);
    EXPECT_EQ(clicks, 1);
    EXPECT_NEAR(picture(), whole, 1e-6);
    tap({50, 50});
    EXPECT_EQ(clicks, 2);
}

TEST_F(Things, ARoleIsChosenByATapOnItsName)
{
    const auto row = put<UidIconItem>();
    row->resetUseIcon(json(R"({"uid": "AA1", "nick": "一二三四五六七八九十一二三四五😀"})"));
    row->setMouseEvtFun(rt::handler(gallery.get(), [](UidIconItem& chosen) { chosen.setSelected(true); }));
    // Fifteen characters of the nick remain and the emoji after them is left out.
    EXPECT_EQ(textsIn(*row), "一二三四五六七八九十一二三四五|ID:AA1|");
    driver.step();
    // Lands to the right of the icon. The row becomes selected because its handler says so.
    tap({400, 30});
    EXPECT_TRUE(row->selected());
}
