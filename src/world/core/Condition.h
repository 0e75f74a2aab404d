// Tests that level data put on fighters. A condition is a list of records, all of which must hold:
//
//     attri        a property of the fighter; "hasBuffer" asks for the buff "bufferID"
//     target       "enemy": of the other fighter
//     random       a number from 0 to below 1 in place of that
//     op, value    < <= == != >= >, or & and | on bits
#pragma once

#include "runtime/value/Value.h"

namespace game::world {

class SceneObject;

struct Condition
{
    static constexpr int HOLDS = -1;
    static int Check(const SceneObject& object, const SceneObject* enemy,
                     const rt::Value& list); // else which one fails

    static rt::Value read(const SceneObject* fighter, const rt::Value& record); // null for what he does not have
    static bool compare(const rt::Value& reading, std::string_view op, const rt::Value& value);
};

} // namespace game::world
