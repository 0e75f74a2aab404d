/*
 * Builds the floating card of one general, lays out its city line, buttons and frame around the
 * origin of group_, and hands taps on to DJTMainWindow. A button first closes the card and then
 * calls the window's method from the buttons table. Closing goes through
 * DJTMainWindow::closeGenMiniDetail, so that the list's scroll lock is released together with the
 * card. A hidden group_ is itself the sign that the question about the city is open; there is no
 * other flag.
 */
#include "sections/dianjiangtai/DJTGenMiniDetail.h"

#include "basic/TextureID.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/verifying/Verifying.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "runtime/app/Input.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/worldmap/WorldMap.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double MINI_DETAIL_SCALE = 1.1;

struct Button
{
    const char *label, *style; // the label is the key of its text
    int variant;
    bool (*isOffered)(const General& general);
    void (DJTMainWindow::*act)(const rt::Ref<General>& general);
};
// Rows appear on the card in this order, and onButton finds its row again by the label, so labels
// must stay unique. The conditions let through at most two rows: btn_up with either btn_Move or
// btn_Task, or btn_detail alone.
constexpr Button buttons[]{
    {"btn_up", QmButtonStyle::BtnS_V2, 0,
     [](const General& he) { return he.isUsrMaster() && Verifying::isDJTGenUpBtnEnable(); },
     &DJTMainWindow::showGenMainDetail},
    {"btn_Move", QmButtonStyle::BtnE_V2, 1,
     [](const General& he) { return he.isUsrMaster() && !he.genTask().isExecuting(); },
     &DJTMainWindow::tryDoGeneralMove},
    {"btn_Task", QmButtonStyle::BtnE_V2, 2,
     [](const General& he) { return he.isUsrMaster() && he.genTask().isExecuting(); }, &DJTMainWindow::showGenTask},
    {"btn_detail", QmButtonStyle::BtnE_V2, 1, [](const General& he) { return !he.isUsrMaster(); },
     &DJTMainWindow::showGenMainDetail},
};

double halfHeightWith(double gap)
{
    // The gap is scaled along with the card, and the growth of a whole card is added as a margin.
    // For a card of 100 and a gap of 10 that is (50 + 10) * 1.1 + 100 * 0.1 = 76.
    const double card = Ui::iconNormalWidth() * Ui::genIcon_type1CardHeightToWidth();
    return (card / 2 + gap) * MINI_DETAIL_SCALE + card * (MINI_DETAIL_SCALE - 1);
}

void close() { DJTMainWindow::instance().closeGenMiniDetail(); }

} // namespace

double DJTGenMiniDetail::upHalfHeight() { return halfHeightWith(Ui::topGap2()); }

// Reckons with two buttons, the most that the table offers at once. A third one would need more
// room here.
double DJTGenMiniDetail::downHalfHeight() { return halfHeightWith(3 * Ui::verSpace0() + 2 * Ui::ButtonE_H()); }

// --- Life

void DJTGenMiniDetail::showMiniDetail(const rt::Ref<General>& general, double x, double y)
{
    general_ = general;
    SoundManager::instance().PlaySound("generalswitch");
    // build() works on group_, which initUiFun makes, and reads general_, so both must be there
    // before it runs.
    show();
    build();
    group_->moveTo(x, y);
}

void DJTGenMiniDetail::initUiFun()
{
    Sections::getSecContian(SectionType::TOP).topSprite->addChild(rt::Ref<rt::Node2D>(this));
    const auto mask = rt::make<rt::Sprite>();
    addChild(mask);
    // The mask covers the whole stage but lets events pass, so the list beneath reacts to the same
    // touch. It is added before group_ and therefore lies under the card.
    TouchObjects::add(mask.get(), NAME, "mask", {0, 0, Ui::stageW(), Ui::stageH()},
                      rt::handler(this, &DJTGenMiniDetail::onMask), {.stopEvt = false});
    addChild(group_ = rt::make<rt::Sprite>());
    setScale(*group_, MINI_DETAIL_SCALE);
}

void DJTGenMiniDetail::initEvtFun()
{
    rt::Input::instance().addEventListener(rt::Input::wheel, rt::handler(this, &DJTGenMiniDetail::onScrolled));
}

void DJTGenMiniDetail::disposeEvtFun()
{
    rt::Input::instance().removeEventListener(rt::Input::wheel, rt::handler(this, &DJTGenMiniDetail::onScrolled));
    DisplayBase::disposeEvtFun();
}

void DJTGenMiniDetail::disposeUiFun()
{
    // Without these resets general() would still name someone after hiding, and isAsking() would
    // look at an old group.
    general_ = nullptr;
    group_ = nullptr;
}

// --- What it shows

void DJTGenMiniDetail::build()
{
    group_->removeAll();
    group_->setVisible(true);
    const auto frame = QmImage::getQmImage(TextureID::GenChosenBack(), NAME);
    const auto card = GenCard::getObject();
    card->resetCard(general_);
    // The empty rectangle puts the middle of the card at the origin, so the card's x and y are
    // negative and the sums below count from its edges.
    centreIn(*card, {});
    group_->addChild(frame);
    group_->addChild(card);
    addCityLine(card->y());

    const double width = Ui::genChosenBackW(), top = card->y() - Ui::topGap2() - Ui::verSpace0();
    // The frame is added first to lie behind everything, but gets its height only now, because
    // addButtons tells where the last button ended.
    const double bottom = addButtons(card->y() + card->height() + Ui::verSpace0(), width - 2 * Ui::leftGap3());
    frame->moveTo(-width / 2, top);
    frame->setWidth(width);
    frame->setHeight(bottom + Ui::verSpace0() - top);
    onTap(*frame, NAME, "frame", [] { close(); });
}

// Gives the place below the last one.
double DJTGenMiniDetail::addButtons(double y, double width)
{
    for (const Button& row : buttons) {
        if (!row.isOffered(*general_)) continue;
        const auto button = QmButton::getQmButton(row.style, rt::textOf(NAME, "_", row.label));
        button->setType(row.variant);
        button->setLabel(row.label);
        button->setBkWidth(width);
        button->setText(say(row.label));
        button->setMouseEvtFun(rt::handler(this, &DJTGenMiniDetail::onButton));
        button->moveTo(-width / 2, y);
        group_->addChild(button);
        // From y = 100, two buttons 40 high with a space of 5 stand at 100 and 145, and 190 is
        // returned.
        y += button->height() + Ui::verSpace0();
    }
    return y;
}

void DJTGenMiniDetail::addCityLine(double bottom)
{
    const auto city = general_->city();
    const auto name = makeText(QmTFStyle::Proper_TF2, city ? city->name() : "");
    shrinkTo(*name, 0.6 * Ui::genChosenBackW());
    centreIn(*name, {0, bottom - Ui::topGap2(), 0, Ui::topGap2()});
    group_->addChild(name);
    if (!general_->isUsrMaster()) return;

    const auto icon = QmImage::getQmImage("pvp_location", NAME);
    // Name and icon are centred as a pair. With a name 60 wide, an icon of 20 and a space of 4,
    // the name moves from -30 to -18 and the icon goes to -42, so the pair spans -42 to 42.
    name->setX(name->x() + (icon->width() + Ui::verSpace0()) / 2);
    icon->moveTo(name->x() - Ui::verSpace0() - icon->width(), bottom - (Ui::topGap2() + icon->height()) / 2);
    group_->addChild(icon);
    // The icon's x is negative, so -2 * x is the width of the whole pair, and a tap on the name
    // counts too.
    onTap(*icon, NAME, "location", {icon->x(), bottom - Ui::topGap2(), -2 * icon->x(), Ui::topGap2()},
          [this] { onLocation(); });
}

// --- Taps

void DJTGenMiniDetail::onButton(ButtonBase& button)
{
    // General and row are fetched before close(), which empties general_.
    const auto general = general_;
    const auto row = std::ranges::find_if(buttons, [&](const Button& one) { return button.label() == one.label; });
    close();
    (DJTMainWindow::instance().*row->act)(general);
}

void DJTGenMiniDetail::onLocation()
{
    if (isAsking()) return;
    // The key is copied into the handler, as close() drops general_ before the map is called.
    const auto go = [city = general_->cityKey()] {
        close();
        WorldMap::instance().forceToCity(city);
    };
    const auto showAgain = [this] {
        // The card may have been cleared while the question was open; then there is nothing to
        // bring back.
        if (!group_) return;
        group_->setVisible(true);
        TouchObjects::setTouchable(group_.get(), true);
    };
    group_->setVisible(false);
    TouchObjects::setTouchable(group_.get(), false);
    MsgBoxV1::ask(NAME, {.text = say("DJT_askGotoGenCityMsg"),
                         .confirm = {rt::handler(this, go)},
                         .cancel = {rt::handler(this, showAgain)}});
}

// A tap on another general goes on to the list, which brings the card there.
void DJTGenMiniDetail::onMask(const rt::Key&, const rt::Key& type, int x, int y)
{
    // A drag closes the card at once, as the wheel does. A click closes it only if no general's
    // card lies under the point; the card without a general counts as none.
    if (type == TouchType::MOVED) onScrolled();
    if (type != TouchType::CLICK || isAsking()) return;
    const auto cell = DJTMainWindow::instance().getGlobalXYChildItem(x, y);
    if (!cell || !GenCardCell::generalOf(*cell)) close();
}

void DJTGenMiniDetail::onScrolled()
{
    // During a touch guide for the roster, scrolling leaves the card up, and an open question
    // keeps it for its answer.
    if (!TouchGuideManager::isFor(DJTMainWindow::NAME) && !isAsking()) close();
}

} // namespace game
