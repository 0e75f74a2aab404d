#include "sections/general/slt/SltToMiniBattle.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/ftTeam/GenReadyFightIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBattleMapBase.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "component/AutoTypeSet.h"
#include "component/Placing.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double titleShare = 0.15, boardShare = 0.48; // of the panel's height, and of its width
constexpr std::uint32_t roadColor = 0x7A5A24;

rt::Ref<rt::Quad> makeRoad(const rt::Point& from, const rt::Point& to)
{
    const auto road = rt::make<rt::Quad>(std::hypot(to.x - from.x, to.y - from.y), Ui::px(4), roadColor);
    road->setRotation(std::atan2(to.y - from.y, to.x - from.x));
    road->moveTo(from.x, from.y);
    return road;
}

// The places of a board, spread over a room.
std::unordered_map<rt::Key, rt::Point> spread(const rt::Value& board, const rt::Rect& room)
{
    std::unordered_map<rt::Key, rt::Point> places;
    for (const auto& [key, place] : board.entries())
        places[key] = {rt::toNumber(place["x"].orElse(0)), rt::toNumber(place["y"].orElse(0))};
    const auto fit = [&](double rt::Point::* axis, double start, double length) {
        double least = HUGE_VAL, most = -HUGE_VAL;
        for (const auto& [key, place] : places) {
            least = std::min(least, place.*axis);
            most = std::max(most, place.*axis);
        }
        for (auto& [key, place] : places)
            place.*axis = start + length * (most > least ? (place.*axis - least) / (most - least) : 0.5);
    };
    fit(&rt::Point::x, room.x, room.width);
    fit(&rt::Point::y, room.y, room.height);
    return places;
}

} // namespace

// --- What it is told

void SltToMiniBattle::resetSltToMiniBattle(const rt::Key& batId)
{
    batId_ = batId;
    show();
    refresh();
}

void SltToMiniBattle::resetSelectVec(const Generals& selection)
{
    selection_ = selection;
    refresh();
}

void SltToMiniBattle::setTjFtPow(int power)
{
    tjPow_ = power;
    refresh();
}

void SltToMiniBattle::setDownText(const std::string& text)
{
    if (showing()) downBar_->setText(text);
}

// --- The board

rt::Value SltToMiniBattle::board() const
{
    const auto& maps = ConBattleMapBase::instance();
    return maps.getBatMapCfg(ConBiographyBase::instance().getBattleMapId(batId_)).orElse(maps.getBatDefMapCfg());
}

rt::Key SltToMiniBattle::getGenCityKey(const General& general) const
{
    const rt::Value fixed = ConBiographyBase::instance().getBattleFixedGen(batId_);
    const bool isKing = general.id().text() == ConGenBase::CUST_CR_KING_ID;
    int index = 0;
    for (const auto& [key, place] : board().entries())
        if (isKing || fixed[index++] == general.id().text()) return key;
    return {};
}

// --- What it shows

void SltToMiniBattle::initUiFun()
{
    const auto ground = BackGround::getObject();
    ground->resetBackGround(1, width(), height());
    addChild(ground);
    addChild(drawn_ = rt::make<rt::Sprite>());
    downBar_ = TxtBar::borrow();
    downBar_->resetBrownTxtBar("", width());
    downBar_->setY(height() - TxtBar::getHeight());
    addChild(downBar_.ref());
}

void SltToMiniBattle::disposeUiFun()
{
    downBar_.reset();
    drawn_ = nullptr;
    selection_.clear();
    tjPow_.reset();
}

void SltToMiniBattle::refresh()
{
    if (!showing()) return;
    drawn_->removeAll();
    const double top = titleShare * height(), gap = Ui::leftGap3(), high = downBar_->y() - top - gap;
    const auto title =
        makeText(QmTFStyle::Title_TF1, textOrEmpty(ConBiographyBase::instance().getBattleCfg(batId_)["name"]));
    centreIn(*title, {0, 0, width(), top});
    drawn_->addChild(title);

    const rt::Rect plan{gap, top, boardShare * width(), high};
    drawBoard(plan);
    drawPicked({plan.right() + gap, top, width() - plan.right() - 2 * gap, high});
}

void SltToMiniBattle::drawBoard(const rt::Rect& room)
{
    drawn_->addChild(makeImage("miniBattle_plan", NAME, room));
    const double side = Ui::getIconWidth(IconBase::SIZE_TYPE3), rim = 1.1 * side;
    const auto places = spread(board(), {room.x + rim, room.y + rim, room.width - 2 * rim, room.height - 2 * rim});
    const auto around = [&](const rt::Point& at) { return rt::Rect{at.x - side / 2, at.y - side / 2, side, side}; };

    for (const auto& [key, place] : board().entries())
        for (const rt::Value next : place["pathTo"].items())
            if (const auto to = places.find(rt::toText(next)); to != places.end() && key.text() < to->first.text())
                drawn_->addChild(makeRoad(places.at(key), to->second));
    for (const auto& [key, at] : places)
        drawn_->addChild(makeImage("miniBattle_place", NAME, around(at)));
    for (const auto& general : selection_)
        if (const auto start = places.find(getGenCityKey(*general)); start != places.end()) {
            const auto head = GenIcon::getObject();
            head->resetGenIcon(general, IconBase::SIZE_TYPE3);
            centreIn(*head, around(start->second));
            drawn_->addChild(head);
        }
}

void SltToMiniBattle::drawPicked(const rt::Rect& room)
{
    AutoTypeSet rows(drawn_, room);
    rows.verSpace = Ui::verSpace0();
    int power = 0;
    for (const auto& general : selection_)
        power += general->getFightPower();
    const auto addLine = [&](const rt::Key& text, int number, int variant) {
        const auto line = makeText(QmTFStyle::TuiJianZhanLi_TF, sayNum(text, number), variant);
        shrinkTo(*line, room.width);
        rows.add(line);
    };
    addLine("GenTeam_TotalFight", power, power < tjPow_.value_or(0));
    if (tjPow_) addLine("genTeam_tjzl", *tjPow_, 2);

    rows.forceLineFeed();
    rows.lineFeedType = AutoTypeSet::WHEN_FULL;
    rows.horSpace = Ui::verSpace0();
    rows.verSpace = Ui::verSpace1();
    const int sizeType = selection_.size() <= 6 ? IconBase::SIZE_TYPE2 : IconBase::SIZE_TYPE3;
    for (const auto& general : selection_) {
        const auto icon = GenReadyFightIcon::getObject();
        icon->resetGenReadyFightIcon(general, sizeType, sizeType == IconBase::SIZE_TYPE2);
        rows.add(icon);
    }
}

} // namespace game
