// The book of help, made of the entries that stand in the features' words:
//
//     help_Shop ShopMini = items|商店|一件最多买{basicPub.shop.most}个。\n另起一段。
//
// Behind "help_" stand the screens that open the book there; then come chapter, title and text. A number in braces is
// read from the tables, so the book cannot disagree with the game. The chapters are those below.
#pragma once

#include "content/make/Game.h"

namespace content {

struct HelpChapter
{
    std::string_view key, title; // its picture is "pages/help/KEY.png"
};
inline constexpr HelpChapter helpChapters[]{
    {"start", "初来乍到"},        {"map", "天下舆图"},          {"city", "城池与府库"},   {"generals", "点将"},
    {"training", "练将"},         {"growth", "招贤与进阶"},     {"fight", "两军交锋"},    {"items", "锻造与商店"},
    {"production", "酒丹与博戏"}, {"activities", "任务与活动"}, {"guild", "帮会"},        {"pvp", "争霸与演武"},
    {"trade", "商贸与充值"},      {"post", "书信与好友"},       {"account", "名号与设置"}};

// Takes the entries out of the texts and adds "res/help222.htm" in both languages. Throws for an unknown chapter or
// number.
void addHelp(Game& game);

} // namespace content
