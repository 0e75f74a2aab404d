// Room for variables and arguments while a method runs: a piece of one stack, so that calls allocate nothing.
#pragma once

#include "runtime/value/Value.h"

namespace game::script {

using Values = std::span<const rt::Value>; // the arguments of a call

inline rt::Value valueAt(Values values, std::size_t place)
{
    return place < values.size() ? values[place] : rt::Value();
}

class Slots
{
public:
    explicit Slots(int count) : count_(count)
    {
        if (!top_ || end_ - top_ < count) makeRoom(); // also for none, or its end would lose the stack
        first_ = top_;
        top_ += count;
    }
    ~Slots()
    {
        for (int i = 0; i < count_; ++i) { // whatever ends here may run scripts again, above these
            std::destroy_at(first_ + i);
            std::construct_at(first_ + i);
        }
        top_ = first_;
    }
    Slots(const Slots&) = delete;
    Slots& operator=(const Slots&) = delete;

    rt::Value& operator[](int place) { return first_[place]; }
    rt::Value* data() { return first_; }
    operator Values() const { return {first_, std::size_t(count_)}; }

private:
    static void makeRoom()
    {
        constexpr int room = 1 << 16;
        if (top_) throw rt::Error("too many variables in calls inside each other");
        top_ = new rt::Value[room]; // for the whole run of the program
        end_ = top_ + room;
    }

    static inline rt::Value* top_ = nullptr;
    static inline rt::Value* end_ = nullptr;

    rt::Value* first_;
    int count_;
};

} // namespace game::script
