#include "sections/fenghou/view/FengHouViews.h"

#include "basic/component/otherclass/AniMovie.h"
#include "basic/language/Say.h"
#include "sections/fenghou/FengHouBoxes.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

using Ui = UiBaseConfig;
using War = FengHouDataMananger;

namespace {

const rt::Key lasting{"lasting"};
constexpr int white = 1, golden = 3, faint = 4, inked = 9; // variants of the war's text style

rt::Rect boxAt(double x, double y, double width, double height)
{
    return {Ui::px(x), Ui::px(y), Ui::px(width), Ui::px(height)};
}

std::string powerText(double power) { return sayNum("ywt_power", power); }

} // namespace

rt::Ref<QmTextfield> WarPanel::addCentred(const std::string& words, const rt::Rect& box, int variant)
{
    const auto field = add(makeText(QmTFStyle::Fenghou_TF, words, variant));
    shrinkTo(*field, box.width);
    centreIn(*field, box);
    return field;
}

rt::Ref<PlayerHead> WarPanel::addHead(const std::string& uid, int sizeType)
{
    const auto head = add(PlayerHead::borrow(uid.empty() ? PlayerHead::ANO_ID : uid, sizeType));
    head->setShowCityNum(false);
    TouchObjects::setTouchable(head.get(), false);
    return head;
}

// --- Signing up

void FengHouIconView::refresh(const std::string& uid, const std::string& name, double power)
{
    takeDown();
    add(makeImage("fh_card", NAME, contentBounds()));
    const auto head = addHead(uid, CirIconBase::SIZE_TYPE0);
    centreIn(*head, {Ui::verSpace2(), 0, head->width(), size_.y});
    const double left = head->x() + head->width() + Ui::verSpace1(), room = size_.x - left - Ui::verSpace2();
    addCentred(name, {left, Ui::px(22), room, Ui::px(44)}, inked);
    addCentred(powerText(power), {left, Ui::px(64), room, Ui::px(44)})->setColor(Ui::fontColor10());
}

FengHouContentView::FengHouContentView(double width, const rt::Key& module) : WarPanel({width, Ui::px(390)})
{
    add(makeImage("fh_panel", NAME, contentBounds()), lasting);
    add(makeImage("@color@0x4D000000", NAME, {0, Ui::px(312), width, Ui::px(60)}), lasting);
    portrait_ = add(rt::make<FengHouIconView>(Ui::px(430)), lasting);
    portrait_->refresh(PlayerHead::ANO_ID, "", 0);
    portrait_->moveTo((width - portrait_->width()) / 2, Ui::px(80));

    for (const int step : {-1, 1}) {
        const auto arrow = add(QmImage::borrow(step < 0 ? "fh_previous" : "fh_next", NAME), lasting);
        centreIn(*arrow, {width / 2 + step * Ui::px(272), portrait_->y(), 0, portrait_->height()});
        onTap(*arrow, module, step < 0 ? "previous" : "next", [this, step] { turn(step); }, Ui::verSpace2());
        arrows_.push_back(arrow);
    }
    pencil_ =
        add(makeImage("icon_editSign", NAME, {width / 2 + Ui::px(72), Ui::px(262), Ui::px(44), Ui::px(44)}), lasting);
    onTap(
        *pencil_, module, "pencil", [module] { Sections::show(ModifyGFengHouKouHaoWin::NAME, module, rt::record()); },
        Ui::verSpace1());
    drawWords("0/0", "");
    refreshView();
}

void FengHouContentView::refreshView(bool isFromArrow)
{
    const auto& entrants = War::instance().fenghouMiniModelVec;
    const int count = int(entrants.size());
    portrait_->refreshViewShow(count > 0);
    for (const auto& control : {arrows_[0], arrows_[1], pencil_})
        TouchObjects::setTouchable(control.get(), count > 0);
    if (!count) return;

    if (!isFromArrow) {
        isInList = false;
        for (int i = 0; i < count; ++i)
            if (entrants[std::size_t(i)].uid == UserData::uid()) miniIndex = i, isInList = true;
    }
    miniIndex = (miniIndex + 2 * count) % count;
    const FengHouMiniDataModel& entrant = entrants[std::size_t(miniIndex)];
    portrait_->refresh(entrant.uid, entrant.nickName, entrant.totalPower);
    drawWords(rt::textOf(miniIndex + 1, "/", count), entrant.tip);
    pencil_->setVisible(entrant.uid == UserData::uid());
}

void FengHouContentView::drawWords(const std::string& position, const std::string& slogan)
{
    takeDown();
    const auto line = [&](double y, double height) { return rt::Rect{0, Ui::px(y), size_.x, Ui::px(height)}; };
    centreIn(*add(makeText(QmTFStyle::Title_TF3, say(isInList ? "fenghou_c_yibaoming" : "fenghou_c_weibaoming"))),
             line(10, 62));
    addCentred("· " + position + " ·", line(214, 42), faint);
    addCentred(say("fenghou_c_kouhao"), line(262, 44), golden);
    addCentred(slogan, line(312, 60), white);
}

void FengHouContentView::turn(int step)
{
    miniIndex += step;
    refreshView(true);
}

// --- Fighting

FengHouZhanLiView::FengHouZhanLiView(Click click) : WarPanel({Ui::px(350), Ui::px(120)}), click_(std::move(click)) {}

void FengHouZhanLiView::refresh(std::string_view side, const std::string& uid, const std::string& name, double power)
{
    takeDown();
    isLeft_ = side == SIDE_LEFT;
    const auto banner = add(makeImage(isLeft_ ? "fh_side_own" : "fh_side_other", NAME, contentBounds()));
    if (click_) onTap(*banner, NAME, rt::Key(side), [click = click_, uid] { click(uid); });
    centreIn(*addHead(uid, CirIconBase::SIZE_TYPE1), boxAt(isLeft_ ? 10 : 240, 0, 100, 120));
    const double left = isLeft_ ? 112 : 48;
    addCentred(name, boxAt(left, 20, 190, 40), white);
    addCentred(powerText(power), boxAt(left, 60, 190, 40), golden);
}

void FengHouZhanLiView::refresh(std::string_view side, const FengHouMiniDataModel& entrant)
{
    refresh(side, entrant.uid, entrant.nickName, entrant.totalPower);
}

void FengHouZhanLiView::showTip(const std::string& slogan)
{
    const rt::Rect slip = boxAt(isLeft_ ? 10 : -30, isLeft_ ? 128 : -68, 370, 60);
    add(makeImage("fh_card", NAME, slip));
    addCentred(slogan, {slip.x + Ui::verSpace2(), slip.y, slip.width - 2 * Ui::verSpace2(), slip.height}, inked);
}

FengHouContent2View::FengHouContent2View(double width) : WarPanel({width, Ui::px(340)}) { refreshView(0); }

// The picture has nine steps from the lower left; the tenth round is fought for the throne above them.
void FengHouContent2View::refreshView(int rounds)
{
    constexpr int stations = 10;
    takeDown();
    const auto terrace = add(QmImage::borrow("fh_terrace", NAME));
    terrace->moveTo((size_.x - terrace->width()) / 2, size_.y - terrace->height());
    const int all = rules::warRounds(clientTables()), next = rounds * stations / std::max(all, 1);
    for (int i = 0; i < stations; ++i) {
        const auto mark = add(QmImage::borrow(i < next ? "fh_step_won" : i == next ? "fh_step_next" : "fh_step", NAME));
        centreIn(*mark, {terrace->x() + Ui::px(52 + 56 * i + (i == stations - 1 ? 28 : 0)),
                         terrace->y() + Ui::px(286 - 19 * i), 0, 0});
        addCentred(FengHouTeamBox::getRoundIdexStr(i + 1), boxOf(*mark), i < next ? inked : i == next ? white : faint);
    }

    const rt::Value holes = FengHouTeamBox::nextRound(rounds);
    const auto title =
        add(makeText(QmTFStyle::Title_TF3, say(rounds < all ? "fenghou_round" : "fenghou_allWon", holes)));
    title->moveTo(terrace->x() + Ui::leftGap2(), Ui::verSpace2());
    if (rounds >= all) return;
    add(makeText(QmTFStyle::Fenghou_TF, say("fenghou_roundPower", holes)))
        ->moveTo(title->x(), title->y() + title->height() + Ui::verSpace0());
}

FengHouFightView::FengHouFightView() : WarPanel({Ui::stageW(), Ui::stageH()})
{
    add(makeImage(WAR_GROUND, NAME, contentBounds()));
    const auto versus = add(AniMovie::borrow());
    versus->resetAniMovie("fh_vs");
    const double scale = Ui::px(1.5);
    setScale(*versus, scale);
    versus->moveTo((size_.x - scale * versus->realWidth()) / 2, 0.4 * (size_.y - scale * versus->realHeight()));
    for (auto& side : sides_)
        side = add(rt::make<FengHouZhanLiView>());
    const double apart = Ui::isHorVersionClient() ? Ui::verSpace1() : Ui::px(110);
    sides_[0]->moveTo(0, size_.y / 2 + apart);
    sides_[1]->moveTo(size_.x - sides_[1]->width(), size_.y / 2 - sides_[1]->height() - 3 * apart);
    SoundManager::instance().PlaySound("fh_drum");
}

void FengHouFightView::refresh(const std::optional<FengHouMiniDataModel>& left,
                               const std::optional<FengHouMiniDataModel>& right)
{
    for (const bool isLeft : {true, false}) {
        const auto& entrant = isLeft ? left : right;
        if (!entrant) continue;
        sides_[!isLeft]->refresh(isLeft ? FengHouZhanLiView::SIDE_LEFT : FengHouZhanLiView::SIDE_RIGHT, *entrant);
        if (!entrant->tip.empty()) sides_[!isLeft]->showTip(entrant->tip);
    }
}

void FengHouJFListItemer::refresh(const rt::Value& record)
{
    const std::string uid = textOrEmpty(record["uid"]);
    index = rt::toInt(record["index"]);
    beginSlip(uid == UserData::uid());
    addMedal(index, 1.15);
    TouchObjects::setTouchable(addHead(uid).get(), false);
    addWords(textOrEmpty(record["nickName"]), UPPER, INK);
    addWords(powerText(rt::finiteOr(record["totalPower"], 0)), LOWER);
    addAtEnd(say("fenghou_roundsWon", record), UPPER);
    addAtEnd(say("fenghou_revivals", record), LOWER, BROWN);
}

} // namespace game
