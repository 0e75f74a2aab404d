// A method of a script's instance as a function that the program can call: listeners, timers, completion handlers. It
// is the same function however often the method is read, and it keeps its instance alive until that is disposed.
#pragma once

#include "script/DY.h"

namespace game::script {

class ProxyFunc final : public rt::Counted
{
public:
    static rt::Value getAFunc(DY& instance, const rt::Key& method); // throws when the class has none
    static void disposeAFunc(DY& instance, const rt::Key& method);
    static void disposeInDY(DY& instance);

    ProxyFunc(DY& instance, rt::Key method);

private:
    rt::Value call(const rt::Arguments& arguments) { return it_->run(method_, arguments); }

    rt::Ref<DY> it_;
    rt::Key method_;
    rt::Value function_;
};

} // namespace game::script
