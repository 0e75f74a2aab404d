// What keeps a mistake in a script from stopping or ending the game: every script that the program calls may nest so
// deeply and work for so long, and ends with an error beyond that.
#pragma once

#include "runtime/value/Error.h"

namespace game::script {

class Limits
{
public:
    static inline std::int64_t turns = 20'000'000; // of loops and calls; a second or so
    static constexpr int longestArray = 1 << 20;

    // Work done: a turn, or as much time as one takes.
    static void spend(std::int64_t work = 1)
    {
        if ((left_ -= work) < 0) throwSpent();
    }
    static void spendOnText(std::size_t length, std::size_t added); // a text of this length now
    static void spendOnReport() { left_ -= 10'000; } // errors in a loop or in a wide recursion must come to an end too
    static bool isSpent() { return left_ < 0; }
    static bool isOutermost() { return depth_ == 0; }

    // A part of a script while it runs: a method, or the fields of a new instance.
    class Running
    {
    public:
        explicit Running(int levels) : levels_(levels + own)
        {
            if (depth_ + levels_ > most) throwTooDeep();
            if (depth_ == 0) left_ = turns;
            depth_ += levels_;
        }
        ~Running()
        {
            depth_ -= levels_;
            if (depth_ == 0) left_ = endless;
        }
        Running(const Running&) = delete;
        Running& operator=(const Running&) = delete;

    private:
        static constexpr int own = 5, most = 6000; // levels of the syntax tree, of up to 300 bytes of stack each
        int levels_;
    };

private:
    [[noreturn]] static void throwSpent();
    [[noreturn]] static void throwTooDeep();

    static constexpr std::int64_t endless = std::numeric_limits<std::int64_t>::max(); // while no script runs
    static inline std::int64_t left_ = endless;
    static inline int depth_ = 0;
};

} // namespace game::script
