// The packs of every day, a city's market, the auction and the shops whose offers change.
#include "tests/play/tour/Tour.h"

namespace {

// The bar of tabs scrolls, and remembers its choice: each stop goes on from the one before.
Stop pack(const char* picture, int tab)
{
    return {.screen = "Batianle",
            .picture = picture,
            .way = rt::textOf("tap GBtnList_batianle\ntap IconOptions::btl_iconOptions", tab),
            .out = "tap Batianle::close"};
}

const Tour packs("Packs", "",
                 {pack("day", 0), pack("pieces", 1), pack("wine", 2), pack("pills", 3), pack("gold", 4),
                  pack("games", 5), pack("skills", 6), pack("gear", 7), pack("arms", 8)});

const std::string market = "city cC4_5\ntap 集市\nuntil screen shanggutianxia\nframes 10";
const std::string auction = "event auction\npick auction", terrace = "event poet\npick poet";

const Tour trade(
    "Trade", "",
    {
        {.screen = "shanggutianxia",
         .picture = "buy",
         .way = market + "\ntap 春茶\ntap sgtx_deal\nuntil text 存货：57"},
        {.screen = "shanggutianxia", .picture = "good", .way = market + "\ntap 春茶", .out = "back\nback"},
        {.screen = "shanggutianxia", .picture = "sell", .way = market + "\ntap 本城求购"},
        {.screen = "shanggutianxia", .picture = "store", .way = "pick merchants"},
        {.screen = "AuctionAtv", .picture = "auction", .way = auction},
        {.screen = "AuctionAtv", .picture = "lots", .way = "pick auction\ntap 今日拍品", .out = "tap 返回\nback"},
        {.screen = "AuctionAtv", .picture = "bidding", .way = "pick auction\ntap 开始\nuntil text 距落槌\nframes 40"},
        {.screen = "weiwuyouyou", .picture = "terrace", .way = terrace},
        {.screen = "weiwuyouyou", .picture = "slots", .way = "pick poet\ntap 开始"},
        {.screen = "tgzgsjjt", .picture = "boxes", .way = "event angler\npick angler\ntap 前去看看"},
        {.screen = "tgzgsjjt", .picture = "pond", .way = "event pond\npick pond\ntap 前去看看"},
    });

} // namespace
