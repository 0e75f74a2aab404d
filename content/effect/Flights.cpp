#include "content/effect/Flights.h"

namespace content::effect {

namespace {

constexpr double goldenShare = 0.618034; // steps of it never cluster on a circle, however many there are

// What a motion may go by for one particle.
struct Lot
{
    const Details& details;
    art::Dice& dice;
    double share;  // its place among all, 0 to 1
    double spread; // the same, but far from that of its neighbours

    Vec3 around(double part) const
    {
        return {std::cos(glm::radians(360 * part)), 0, std::sin(glm::radians(360 * part))};
    }
    Vec3 onDisc() const { return around(spread) * (details.radius * std::sqrt(dice.between(0.15, 1))); }
    double pace(const Flight& flight, double least) const // so that it comes its reach, or at least this share of it
    {
        return flight.life > 0 ? details.reach * (details.count > 1 ? dice.between(least, 1) : 1) / flight.life : 0;
    }
};

// Mostly across the picture, since what flies toward the player seems to stand still.
void bursts(Flight& flight, const Lot& lot)
{
    const Vec3 round = lot.around(lot.spread), way{round.x, round.z, lot.dice.between(-0.5, 0.2)};
    const double pace = lot.pace(flight, 0.55);
    flight.position = way * lot.details.radius;
    flight.velocity = way * (1.7 * pace);
    if (flight.life > 0) flight.acceleration = (way * 1.4 + Vec3(0, 0.4, 0)) * (-pace / flight.life);
}

void spouts(Flight& flight, const Lot& lot)
{
    const double pace = lot.pace(flight, 0.4);
    flight.position = lot.onDisc();
    flight.velocity = lot.around(lot.spread) * (pace * lot.dice.between(0.3, 0.9)) + Vec3(0, 3.6 * pace, 0);
    if (flight.life > 0) flight.acceleration.y = -6.5 * pace / flight.life;
}

void rises(Flight& flight, const Lot& lot)
{
    flight.position = lot.onDisc();
    flight.velocity.y = lot.pace(flight, 0.6);
    flight.sway = {lot.details.reach * lot.dice.between(-0.06, 0.06), 0, 0, std::max(flight.life, 0.5)};
}

void falls(Flight& flight, const Lot& lot)
{
    const double pace = lot.pace(flight, 0.7);
    flight.position = lot.onDisc() + Vec3(0, pace * flight.life, 0);
    flight.velocity.y = -pace;
}

void lies(Flight& flight, const Lot&) { flight.position.y = 2; } // clear of the ground itself

void stands(Flight& flight, const Lot& lot) { flight.position = lot.around(lot.share + 0.06) * lot.details.radius; }

void circles(Flight& flight, const Lot& lot)
{
    const double turns = lot.details.turns;
    flight.orbit = {lot.details.radius, turns != 0 ? 1 / turns : 0, 360 * (flight.life > 0 ? lot.spread : lot.share)};
    flight.velocity.y = lot.pace(flight, 0.8);
}

void streams(Flight& flight, const Lot& lot)
{
    const Vec3 aside = lot.onDisc();
    flight.position = {0, aside.x, aside.z};
    flight.velocity.x = lot.pace(flight, 0.7);
}

void sweeps(Flight& flight, const Lot& lot) { flight.velocity.x = lot.pace(flight, 1); }

void lifts(Flight& flight, const Lot& lot) { flight.velocity.y = lot.pace(flight, 1); }

struct Mover
{
    void (*move)(Flight&, const Lot&);
    bool isScattered; // its particles differ in size, life and turn
};
constexpr Mover movers[] = {{&bursts, true},  {&spouts, true}, {&rises, true},    {&falls, true},
                            {&lies, false},   {&stands, true}, {&circles, false}, {&streams, true},
                            {&sweeps, false}, {&rises, true},  {&lifts, false}};
static_assert(std::size(movers) == sign + 1);

} // namespace

std::vector<Flight> flightsOf(const Layer& layer, const Playing& playing, art::Dice& dice)
{
    const Details& details = layer.details;
    const auto& [move, scatters] = movers[layer.motion];
    const bool isScattered = scatters && details.count > 1;
    const Bearing bearing = kindOf(layer.sprite).bearing;

    std::vector<Flight> flights;
    for (int i = 0; i < details.count; ++i) {
        const double share = double(i) / details.count;
        Flight flight{details.from + details.during * share, details.life};
        if (playing.loops) // evenly, and begun before the effect was
            flight.start = -details.life * share;
        else if (isScattered)
            flight.life *= dice.between(0.7, 1);
        flight.size = details.size * (isScattered ? dice.between(0.6, 1) : 1);
        flight.angle = details.tilt;
        flight.turns = details.turns;
        if (layer.motion == orbit) flight.angle = flight.turns = 0;
        if (bearing == Bearing::tumbling && details.count > 1) {
            flight.angle += dice.between(0, 360);
            if (flight.turns == 0) flight.turns = dice.between(0.3, 1) * (i % 2 ? 1 : -1);
        }

        move(flight, {details, dice, share, std::fmod(0.2 + i * goldenShare, 1)});
        flight.isMirrored = bearing == Bearing::upright && isScattered && flight.position.x < 0; // they lean outward
        flight.position += {details.ahead, details.height - playing.lift, 0};
        flights.push_back(flight);
    }
    return flights;
}

} // namespace content::effect
