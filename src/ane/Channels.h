// The wrappers of the channels whose libraries answer with status events. Most are a row of Channels.cpp and no more.
#pragma once

#include "ane/SdkAne.h"

namespace game {

namespace channels {
extern const SdkChannel tavin, tavinIos, morvel, morvelIos, jovra, istel, lintor, lintorAnd, brosk, femi, pessan, ruxo;
}

template <const SdkChannel& channel>
struct PlainAne final : SdkAne
{
    static PlainAne& instance() { return rt::singleton<PlainAne>(); }
    PlainAne() : SdkAne(channel) {}
};
using MorvelAne = PlainAne<channels::morvel>;
using MorvelIosAne = PlainAne<channels::morvelIos>;
using JovraAne = PlainAne<channels::jovra>;
using IstelAne = PlainAne<channels::istel>;
using LintorAne = PlainAne<channels::lintor>;
using LintorAndAne = PlainAne<channels::lintorAnd>;
using BroskAne = PlainAne<channels::brosk>;
using PessanAne = PlainAne<channels::pessan>;
using RuxoAne = PlainAne<channels::ruxo>;

// The partner has two libraries of the same calls; the configuration chooses.
class TavinAne final : public SdkAne
{
public:
    static TavinAne& instance() { return rt::singleton<TavinAne>(); }
    TavinAne() : SdkAne(channels::tavin) {}

private:
    std::string_view libraryName() const override;
};

// Its library also holds the partner's analytics, and wants to know when the program runs slower.
class TavinIosAne final : public SdkAne
{
public:
    static TavinIosAne& instance() { return rt::singleton<TavinIosAne>(); }
    TavinIosAne() : SdkAne(channels::tavinIos) {}

    void registerAnalytics(const rt::Value& item); // DataEye, then Reyun; nothing in other builds

private:
    void onFound() override;
    void onThrottle(rt::Event& event) const;
};

// It may know its user already, and then opens nothing.
class FemiAne final : public SdkAne
{
public:
    static FemiAne& instance() { return rt::singleton<FemiAne>(); }
    FemiAne() : SdkAne(channels::femi) {}

private:
    void openLogin() override;
};

// Whoever is signed in to its client is the player. Nothing is opened, and nothing checked.
class SteamAne final : public ChannelAne
{
public:
    static SteamAne& instance() { return rt::singleton<SteamAne>(); }
    SteamAne() : ChannelAne("SteamAne") {}

    void initSDK(const rt::Value& item) override;
    void login() override;
};

} // namespace game
