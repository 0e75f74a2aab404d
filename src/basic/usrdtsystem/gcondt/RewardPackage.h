// What a package of rewards gives: the rule by which client and server read the trees of "consumeCon".
//
//     {packType: 1, type, id, numA, numB, partNum}       a leaf: from numA up to below numB of something, so many times
//     {package: [...]}                                   a group
//     mode: 0, modePar: 30                               it comes in 30 of 100 cases
//     mode: 1, modePar: 3                                of all such members of a group one comes, by their weights
#pragma once

#include "runtime/value/Value.h"

namespace game {

rt::Value rollPackage(const rt::Value& package); // a list of GRwdCost, the caller's

// Everything that it may give, each thing once: {num, gl, type, id} with its chance. What does not always come has a
// chance of 0.
rt::Value previewPackage(const rt::Value& package);

} // namespace game
