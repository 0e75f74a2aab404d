// Texts that wait for some ticks of a clock before they are shown. The clock ticks in the next frame and then once a
// second, and each new text starts it anew. A logout drops them, or the next account would read them.
#pragma once

#include "utils/DelayCall.h"
#include "utils/user/UserData.h"

namespace game {

class DelayedTexts
{
public:
    using Show = rt::Handler<void(const std::string& text)>;
    DelayedTexts(const rt::Key& module, const Show& show) : module_(module), show_(show) {}

    void add(const std::string& text, int ticks);
    void pause() { DelayCall::dlt(std::exchange(clock_, 0)); } // until the next one is added

private:
    void tick();
    void onState(UserDataState state);

    struct Delayed
    {
        std::string text;
        int ticks;
    };
    const rt::Key module_;
    const Show show_;
    const rt::Ref<rt::Counted> life_ = rt::make<rt::Counted>();
    std::vector<Delayed> waiting_;
    DelayCall::Key clock_ = 0;
    bool isListening_ = false;
};

} // namespace game
