#include "localserver/Realm.h"

#include "localserver/JsonFile.h"
#include "localserver/Player.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/user/NewWorld.h"

namespace server {

using rt::Value;

namespace {
constexpr int firstSerial = 10'000'001;

// "AA1f10000001": where the player was made stands between the letters and the first "f".
int serverOf(std::string_view uid)
{
    const auto end = uid.find('f');
    return end == uid.npos || end < 3 ? -1 : rt::plainIndex(uid.substr(2, end - 2));
}
} // namespace

void refuse(std::string why) { throw Refusal{std::move(why)}; }

Realm::Realm(std::vector<int> ids, rt::File file, const Clock& clock, const Content& content)
    : ids_(std::move(ids)),
      file_(std::move(file)),
      clock_(clock),
      content_(content),
      begun_(clock.seconds())
{
    load();
}

Area& Realm::touch(const std::string& key)
{
    Area& area = areas_[key];
    touched_[key] = &area;
    return area;
}

Value Realm::area(const std::string& key) { return touch(key).tree; }

Value Realm::hidden(const std::string& uid) { return area("hidden" + uid); }

// --- Players

bool Realm::has(std::string_view uid) const
{
    return std::ranges::count(ids_, serverOf(uid)) && areas_.contains("personal" + std::string(uid));
}

Player Realm::addPlayer()
{
    const std::string uid = rt::textOf("AA", id(), "f", firstSerial + players_++);
    Player player(*this, uid);
    area(player.personalKey());

    // The client fills its empty world by the same rule, so none of this has to travel.
    Area& world = touch(player.worldKey());
    game::fillNewWorld(world.tree, content_.table("cityData"), content_.table("genData"), uid);
    world.published = rt::deepCopy(world.tree);
    return player;
}

Player Realm::player(const std::string& uid)
{
    if (!has(uid)) throw rt::Error("no such player: " + uid);
    return {*this, uid};
}

// --- Around a handler

void Realm::add(Push push) { added_.push_back(std::move(push)); }

std::vector<Push> Realm::publish()
{
    const auto isLevel = [](const auto& touched) {
        return rt::deepEquals(touched.second->tree, touched.second->published);
    };
    if (!std::ranges::all_of(touched_, isLevel)) changed_ = true;
    auto pushes = server::publish(touched_, clock_);
    touched_.clear();
    std::ranges::move(std::exchange(added_, {}), std::back_inserter(pushes));
    return pushes;
}

void Realm::revert()
{
    for (const auto& [key, area] : std::exchange(touched_, {}))
        area->tree = rt::deepCopy(area->published);
    added_.clear();
}

bool Realm::settle(const std::string& area, const rt::Key& root, double asked)
{
    const bool isNews = server::settle(touch(area), root, asked, clock_);
    changed_ |= isNews;
    return isNews;
}

std::vector<Push> Realm::everythingStamped(const std::string& area)
{
    return server::everythingStamped(area, touch(area));
}

// --- The file

void Realm::save()
{
    const Value areas = rt::record(), gone = rt::record();
    for (const auto& [key, area] : areas_) {
        areas.set(key, area.published);
        if (area.gone.size()) gone.set(key, area.gone);
    }
    const Value all = rt::record({{"begun", begun_}, {"players", players_}, {"areas", areas}, {"gone", gone}});
    if (writeJson(file_, all)) changed_ = false;
}

void Realm::load()
{
    const Value all = readJson(file_); // a damaged realm stops the server rather than begin anew
    changed_ = isNew_ = all.isUndefined();
    if (isNew_) return;
    begun_ = rt::toInt64(all["begun"]);
    players_ = rt::toInt(all["players"]);
    for (const auto& [key, tree] : all["areas"].entries())
        areas_[key.text()] = {.tree = tree, .published = rt::deepCopy(tree)};
    for (const auto& [key, gone] : all["gone"].entries())
        areas_[key.text()].gone = gone;
}

} // namespace server
