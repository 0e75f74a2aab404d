// How tests reach into the world. Exists only with --control.
#pragma once

#include "localserver/World.h"

namespace server {

// {verb: what it needs}, carried out in order: "fault" {where, kind, times}, "calm" which ends all faults, "clock"
// "+1d", "dice" 7, from which on a run can be repeated, "give" {uid, rewards} beyond any cap, "take" {uid, costs},
// "push" {uid, number, area, values by key}, "kick" {uid}, "edition" 2, "role" {account, server}, "billboard"
// {billboard, billboardURL, ...}, "update" {forced, updateWay, ...}, "expansion" NAME, "opening" {uid, missId}, which
// moves the clock to that mission's time, "ticket" {uin, token} of a channel, "war" {uid, state}, which moves it into
// that period of the ennoblement war, and the verbs of the features. Throws.
void control(World& world, const rt::Value& verbs);

} // namespace server
