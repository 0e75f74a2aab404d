// What the operators of scripts do with two values. Plain numbers, by far the most frequent, are worked out in place.
#pragma once

#include "runtime/value/Convert.h"
#include "script/Lex.h"

namespace game::script {

std::string asText(const rt::Value& value); // as rt::toText, but an array that holds itself is an error

double numeric(Op op, double left, double right);
bool compareNumbers(Op op, double left, double right);
rt::Value arithmeticOfAny(Op op, const rt::Value& left, const rt::Value& right);
bool compareAny(Op op, const rt::Value& left, const rt::Value& right);

inline rt::Value arithmetic(Op op, const rt::Value& left, const rt::Value& right)
{
    if (left.isNumber() && right.isNumber()) return numeric(op, left.number(), right.number());
    return arithmeticOfAny(op, left, right);
}

// The six that compare by value; type tests and "in" are Run's.
inline bool compare(Op op, const rt::Value& left, const rt::Value& right)
{
    if (left.isNumber() && right.isNumber()) return compareNumbers(op, left.number(), right.number());
    return compareAny(op, left, right);
}

// With the left side's sign. Whole numbers are several times faster than others.
inline double remainder(double left, double right)
{
    constexpr double wholes = 9007199254740992; // above, a double holds no fractions
    if (std::fabs(left) < wholes && std::fabs(right) < wholes) {
        const auto a = std::int64_t(left), b = std::int64_t(right);
        if (b != 0 && double(a) == left && double(b) == right) return std::copysign(double(a % b), left);
    }
    return std::fmod(left, right);
}

inline double numeric(Op op, double left, double right)
{
    switch (op) {
    case Op::add: return left + right;
    case Op::subtract: return left - right;
    case Op::multiply: return left * right;
    case Op::divide: return left / right;
    case Op::remainder: return remainder(left, right);
    case Op::bitOr: return rt::toInt(left) | rt::toInt(right);
    case Op::bitAnd: return rt::toInt(left) & rt::toInt(right);
    case Op::shiftLeft: return std::int32_t(rt::toUint(left) << (rt::toUint(right) & 31));
    case Op::shiftRight: return rt::toInt(left) >> (rt::toUint(right) & 31);
    default: return 0;
    }
}

inline bool compareNumbers(Op op, double left, double right)
{
    switch (op) {
    case Op::less: return left < right;
    case Op::greater: return left > right;
    case Op::lessOrEqual: return left <= right;
    case Op::greaterOrEqual: return left >= right;
    case Op::equal: return left == right;
    default: return left != right;
    }
}

} // namespace game::script
