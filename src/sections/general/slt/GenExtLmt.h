// What the multi-picker tests of a general beside the number of those that are ticked, and what it may untick for him.
#pragma once

namespace game {

struct GenExtLmt
{
    enum Type
    {
        MIN_XDL = 1,  // he has so many action points; else he is offered a rest
        CITY_MIN_GEN, // so many stay behind in his city
        SAME_ID_ONCE  // nobody of his kind is ticked yet
    };
    Type lmtType;
    int minXdlLmt = 0, cityMinGenNumLmt = 0;

    static GenExtLmt getMinXdlLmt(int minimum) { return {.lmtType = MIN_XDL, .minXdlLmt = minimum}; }
    static GenExtLmt getCityMinGenLmt(int number = 1) { return {.lmtType = CITY_MIN_GEN, .cityMinGenNumLmt = number}; }
    static GenExtLmt getSameGenIdSltOnceLmt() { return {.lmtType = SAME_ID_ONCE}; }
};

struct GenSltStyle
{
    static constexpr unsigned AUTO_MOD_NONE = 0;
    static constexpr unsigned AUTO_REMOVE_HEAD_IF_OUT_NUM = 1; // those who were ticked first make room
    static constexpr unsigned AUTO_REPLACE_SAME_ID = 2;        // he takes the place of those of his kind
    static constexpr unsigned AUTO_MOD_NORMAL_SLT = AUTO_REMOVE_HEAD_IF_OUT_NUM;
    static constexpr unsigned AUTO_MOD_TO_BIO_BATTLE_MOD = AUTO_REMOVE_HEAD_IF_OUT_NUM | AUTO_REPLACE_SAME_ID;
};

} // namespace game
