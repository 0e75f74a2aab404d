// The kinds of rebels whom the hero of a level meets.
#pragma once

#include <string_view>

namespace content {

// Their role and their character bear their key. They are measured against a hero of attack 130 and defence 100.
struct RebelKind
{
    std::string_view key, name;
    int maxLife, attack, defence, speed;
    bool isBoss = false;
};
inline constexpr RebelKind rebelKinds[] = {{"rebelSword", "乱军刀手", 60, 70, 100, 15},
                                           {"rebelSpear", "乱军枪手", 80, 80, 100, 14},
                                           {"rebelBow", "乱军弓手", 45, 65, 90, 14},
                                           {"rebelShield", "乱军盾手", 90, 80, 110, 11},
                                           {"rebelGiant", "撼山力士", 900, 115, 110, 13, true},
                                           {"rebelSorcerer", "玄火道人", 750, 110, 95, 12, true}};

// What the first general of a new player brings into a level.
inline constexpr struct
{
    double attack = 375, defence = 251, life = 1000;
} newcomer;

} // namespace content
