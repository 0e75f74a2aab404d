/*
 * Builds the seats of one team inside a strip and keeps one icon for each. setSeats places mats,
 * touch areas and icons from shares of the strip's size; the reset methods then fill the icons by
 * member index. The position in icons_ is the member index throughout, so the order of the seat
 * table decides who stands where.
 */
#include "basic/component/ftTeam/FtTeamMems.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr int iconSize = IconBase::SIZE_TYPE5;

// The middles of the seats, as shares of the strip.
struct Seat
{
    double x, y;
    const char* picture;
};
// The shares give the middle of an icon: in a strip 500 wide with icons of 80, the first seat
// begins at 198.5 - 40 = 158.5.
constexpr Seat seats[MEMBER_NUM_PER_TEAM]{{0.397, 0.29, "team_seat_front"},
                                          {0.603, 0.29, "team_seat_front"},
                                          {0.192, 0.56, "team_seat_back"},
                                          {0.808, 0.56, "team_seat_back"}};

} // namespace

void FtTeamMems::setSeats(int teamIndex, double width, double height, const SeatTouch& touch)
{
    show();
    const double side = UiBaseConfig::getIconWidth(iconSize);
    for (const auto& [x, y, picture] : seats) {
        // The index is the number of icons made so far, so it must be read before this round's
        // icon is added. A second call would go on counting from 4.
        const auto seat = TeamPst::member(teamIndex, int(icons_.size()));
        const rt::Rect box{x * width - side / 2, y * height - side / 2, side, side};
        const auto mat = makeImage(picture, NAME, box);
        addChild(mat);
        // Touch handler and seat are captured by copy, because the closure is used long after this
        // loop has ended.
        const auto tell = [touch, seat](const rt::Key&, const rt::Key& phase, int atX, int atY, int touchId) {
            touch(seat, phase, atX, atY, touchId);
        };
        TouchObjects::add(mat.get(), "FtTeams", rt::textOf("seat", teamIndex, "_", seat.mIndex), box,
                          rt::handler(this, tell));

        const auto& icon = icons_.emplace_back(GenReadyFightIcon::borrow());
        icon->moveTo(box.x, box.y);
        addChild(icon.ref());
    }
}

void FtTeamMems::resetMembers(const TeamPm& team)
{
    for (int m = 0; m < MEMBER_NUM_PER_TEAM; ++m)
        resetIndexGen(m, team[std::size_t(m)]);
}

void FtTeamMems::resetIndexGen(int memberIndex, const rt::Ref<General>& general)
{
    if (const auto icon = getIndexGenIcon(memberIndex)) icon->resetGenReadyFightIcon(general, iconSize, true);
}

rt::Ref<GenReadyFightIcon> FtTeamMems::getIndexGenIcon(int memberIndex) const
{
    // A negative index becomes a huge unsigned number in the cast, so one comparison rejects both
    // ends.
    return std::size_t(memberIndex) < icons_.size() ? icons_[std::size_t(memberIndex)].ref() : nullptr;
}

int FtTeamMems::getMemIndexFromGlobalXY(double globalx, double globaly) const
{
    const rt::Point at = stageToLocal(globalx, globaly);
    // The boxes are in the strip's own coordinates, hence the conversion of the stage point first.
    // Before setSeats there are no icons and the answer is -1.
    const auto found = std::ranges::find_if(icons_, [&](auto& icon) { return boxOf(*icon).contains(at.x, at.y); });
    return found == icons_.end() ? -1 : int(found - icons_.begin());
}

} // namespace game
