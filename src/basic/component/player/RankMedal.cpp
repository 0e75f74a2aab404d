/*
 * Builds a square badge for a place counted from 0, choosing the picture from one of two sets and
 * adding a text where the picture does not stand for a single place.
 */
#include "basic/component/player/RankMedal.h"

#include "component/Placing.h"

namespace game {

namespace {

constexpr int honoured = 3;
using Badges = std::array<const char*, honoured + 1>;
// The first three entries are indexed by place; the last serves every other place.
constexpr Badges medals{"newSC_ranking_01", "newSC_ranking_02", "newSC_ranking_03", "newSC_ranking_diwen"};
constexpr Badges seals{"ywt_seal_gold", "ywt_seal_silver", "ywt_seal_bronze", "ywt_seal_plain"};

rt::Ref<rt::Sprite> makeBadge(const Badges& pictures, int place, double scale)
{
    const bool isHonoured = place >= 0 && place < honoured;
    // The first picture sets the side for the whole set, so all places get equally large badges.
    const double side = scale * QmImage::getPlanW(pictures.front());
    const rt::Rect box{0, 0, side, side};
    const auto badge = rt::make<rt::Sprite>();
    badge->addChild(makeImage(pictures[std::size_t(isHonoured ? place : honoured)], "RankMedal", box));
    if (isHonoured) return badge;

    // Place 3 is written as 4, and a negative place as a dash.
    const auto number = makeText(QmTFStyle::Intro_TF, place < 0 ? "-" : rt::textOf(place + 1));
    shrinkTo(*number, side);
    centreIn(*number, box);
    badge->addChild(number);
    return badge;
}

} // namespace

rt::Ref<rt::Sprite> makeRankMedal(int place, double scale) { return makeBadge(medals, place, scale); }
rt::Ref<rt::Sprite> makeRankSeal(int place) { return makeBadge(seals, place, 1); }

} // namespace game
