// A small player for the gallery, so that generals, items and players are real views. There is no server: tests write
// what it would push.
#pragma once

#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/display/TextField.h"
#include "runtime/value/Json.h"
#include "utils/SystemTime.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

namespace owner {

using namespace game;

constexpr auto uid = "AA1f10000001";

inline rt::Value json(std::string_view text) { return rt::json::parse(text); }

inline void pushBlock(const char* number, std::string_view changes)
{
    UserData::update({.area = UserData::personalKey(), .rootKey = number, .value = json(changes)});
}

// What a server says of itself. The login forgets what has been held of another one.
inline void describeServer()
{
    Configures::forceWriteConfig("srvdiff", json(R"({"genTopLv": 59, "cityTopLv": 9, "vipTopLv": 18})"));
}

inline void logIn()
{
    describeServer();
    SystemTime::setTimestamp(1'563'681'600'000.0);
    UserData::setUser("1", uid, "", "");
    UsrDtSystem::instance().init();
    pushBlock("9",
              R"({"nickName": "6ZmG5pyb6IiS", "iconId": 1003, "gameMoney": 900000, "food": 40, "vipIntegral": 900})");
    pushBlock("3", R"({"props": {"p1": {"id": "prop1016", "num": 1}}, "genPieces": {"g1080": 200}})");
}

template <class Gallery>
void logInAt(Gallery& gallery) // which does not mind what the login reports of the missing server
{
    logIn();
    gallery.driver.step(3);
    describeServer();
    gallery.reports.clear();
}

// One more general of the player's, in his first city.
inline rt::Ref<General> recruit(const char* id, std::string_view fields = "{}")
{
    static int count = 0;
    const rt::Key key(rt::textOf("r", ++count));
    const rt::Value record = json(R"({"cityId": "cC4_5", "cmd": 120, "frc": 140, "iq": 90, "agi": 100, "tl": 12})");
    record.set("id", id);
    record.set("tlLastTime", now());
    for (const auto& [field, value] : json(fields).entries())
        record.set(field, value);
    UserData::update({UserData::pveKey(), "roles", rt::textOf("uR", uid), key, 124, record}, {.rewrite = true});
    return UGenList::instance().getMyGeneral("Gallery", key);
}

inline std::string textsIn(const rt::Node2D& node) // that can be read, in the order in which they are drawn
{
    if (!node.visible()) return "";
    if (const auto* field = dynamic_cast<const rt::TextField*>(&node)) return field->text() + "|";
    std::string texts;
    if (const auto* sprite = dynamic_cast<const rt::Sprite*>(&node))
        for (const auto& child : sprite->children())
            texts += textsIn(*child);
    return texts;
}

} // namespace owner
