#include "sections/rwdBox/RwdListWindow.h"

#include "basic/language/Say.h"
#include "component/Placing.h"
#include "sections/prop/OwnedGenerals.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::array victoryTitles{"fight_win_0", "fight_win_1", "fight_win_2", "fight_win"};
constexpr std::array receivedSounds{"ext_sou_Get_1", "ext_sou_Get_2", "sou_Prop"};
constexpr double rowsInView = 2.4; // the cut row says that there is more
constexpr int framesBetweenCards = 2, framesOfFlight = 3;

} // namespace

RwdListWindow::RwdListWindow(const rt::Value& data, const Confirmed& onComplete) : RwdWindow(NAME)
{
    add(*this, makeImage("@color@0xff000000", NAME, {0, 0, Ui::stageW(), Ui::stageH()}))->setAlpha(0.75);
    if (const auto glory = play(*this, "reward_glory")) {
        setScale(*glory, Ui::standardScale());
        glory->moveTo((Ui::stageW() - glory->realWidth()) / 2, (Ui::stageH() - glory->realHeight()) / 2);
    }
    frame_ = add(*this, PopUpMaskWin::borrow());
    frame_->resetPopWin();
    const double top = addInfo(rt::toText(data["rwdInfo"].orElse("")));
    addButton(addCards(data["propArr"], top + Ui::verSpace2()) + Ui::verSpace2(), onComplete);
    frame_->setY((Ui::stageH() - frame_->height()) / 2);
    addTitle(rt::toInt(data["winIndex"].orElse(-1)));
    flyIn();
}

void RwdListWindow::dispose()
{
    if (flight_) flight_->stop(); // or its last entries would still run
    BattlePlayer::clearPlayers(NAME);
    RwdWindow::dispose();
}

// --- Parts

double RwdListWindow::addInfo(const std::string& text)
{
    if (text.empty()) return Ui::px(100);
    const auto info = add(*frame_, makeText(QmTFStyle::Intro_TF, text));
    info->setMultiLine(true);
    info->setWidth(0.8 * frame_->width());
    info->moveTo(0.1 * frame_->width(), Ui::px(120));
    return info->y() + info->height();
}

double RwdListWindow::addCards(const rt::Value& rewards, double top)
{
    const auto halo = add(*frame_, QmImage::borrow("film_halo", NAME));
    cards_ = add(*frame_, RwdCmptCards::borrow());
    cards_->resetItems(rewards);
    for (const auto& card : cards_->objCardVec()) {
        const auto icon = card->genPieceIcon();
        if (icon && !isUserHasGen(icon->genPiece()->genId())) icon->setNewGenSign();
    }
    const auto& size = Ui::cardSize(RwdCmptCards::sizeType);
    const double width = Ui::bottomBarWid() - 2 * size.leftGap, height = rowsInView * size.height + 3 * size.dis;
    halo->setWidth(frame_->width());
    halo->setHeight(std::min(cards_->height(), height) + Ui::px(240));
    halo->setY(top - Ui::px(120));
    if (cards_->height() < height) {
        cards_->moveTo((frame_->width() - cards_->width()) / 2, top);
        return top + cards_->height();
    }
    const auto area = add(*frame_, ScrollArea::borrow());
    area->setStyle(width, height, cards_);
    area->setItemSize(0, 0, cards_->width(), cards_->height());
    area->setNoOutside(true);
    area->moveTo((frame_->width() - width) / 2, top);
    const auto fade = add(*frame_, QmImage::borrow("renwu_di_5", NAME));
    fade->setWidth(width);
    fade->moveTo(area->x(), top + height - 0.7 * fade->height());
    return top + height;
}

void RwdListWindow::addButton(double top, const Confirmed& onComplete)
{
    const auto button = add(*frame_, QmButton::borrow(QmButtonStyle::BtnB_V2, rt::textOf(NAME, "_btn_sure")));
    button->setText(say("btn_sure"));
    button->setMouseEvtFun(rt::handler(this, [onComplete] { onComplete(); }));
    frame_->resetHeight(top + button->height() + 2 * Ui::verSpace4());
    button->moveTo((frame_->width() - button->width()) / 2, frame_->height() - Ui::verSpace4() - button->height());
}

void RwdListWindow::addTitle(int winIndex)
{
    const bool isVictory = std::size_t(winIndex) < victoryTitles.size();
    if (isVictory)
        playSound("win1");
    else
        std::ranges::for_each(receivedSounds, &playSound);
    const auto title = play(*frame_, isVictory ? victoryTitles[std::size_t(winIndex)] : "prop_get");
    if (!title) return;
    setScale(*title, Ui::standardScale());
    title->moveTo((frame_->width() - title->realWidth()) / 2, -title->realHeight() / 2);
}

// Each card shrinks from twice its size about its middle, and fades in.
void RwdListWindow::flyIn()
{
    Timeline timeline;
    for (int start = 0; const auto& card : cards_->objCardVec()) {
        const rt::Rect end = boxOf(*card);
        const double alpha = card->alpha();
        const auto pose = [&](int frame, double done) {
            const double more = 1 - done;
            for (const auto& [property, value] : {std::pair{"alpha", alpha * done},
                                                  {"scaleX", 1 + more},
                                                  {"scaleY", 1 + more},
                                                  {"x", end.x - more * end.width / 2},
                                                  {"y", end.y - more * end.height / 2}})
                timeline.push_back(PAniPms::getSetAttVal(frame, card.ref(), property, value, frame < 0));
        };
        for (int step = 0; step < framesOfFlight; ++step)
            pose(start + step, (step + 1.0) / framesOfFlight);
        pose(TimelineEntry::AT_END, 1);
        card->setAlpha(0);
        start += framesBetweenCards;
    }
    if (!timeline.empty()) flight_ = BattlePlayer::getBattlePlayer(std::move(timeline), NAME);
}

} // namespace game
