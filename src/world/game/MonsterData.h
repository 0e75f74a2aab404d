// What a level keeps of one object that it has placed, or may place.
#pragma once

#include "world/object/DisplayObject.h"

namespace game::world {

struct MonsterData final : rt::Counted
{
    MonsterData(const rt::Value& entry, const rt::Value& kind)
        : gameData(entry),
          attri(kind),
          id(rt::toText(entry["id"]))
    {}

    rt::Ref<MonsterData> clone(const std::string& newId) const
    {
        const auto entry = rt::deepCopy(gameData);
        entry.set("id", newId);
        return rt::make<MonsterData>(entry, attri);
    }

    // --- Methods that are its own, and go with its object
    void AddMethod(const rt::Ref<rt::scene::Method>& method)
    {
        if (displayObj && method) displayObj->AddMethod(methods.emplace_back(method));
    }

    void ClearMethod()
    {
        for (const auto& method : std::exchange(methods, {})) {
            displayObj->RemoveMethod(method);
            method->dispose();
        }
    }

    const rt::Value gameData; // its entry in the level
    const rt::Value attri;    // its kind, which it shares with others
    const std::string id;
    rt::Ref<DisplayObject> displayObj; // while it is placed
    rt::Value event;                   // its own copies of its events
    std::vector<rt::Ref<rt::scene::Method>> methods;
};

} // namespace game::world
