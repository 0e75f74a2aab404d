#include "script/ProxyFunc.h"

namespace game::script {

namespace {

using Functions = std::unordered_map<rt::Key, rt::Ref<ProxyFunc>>;

std::unordered_map<const DY*, Functions>& all()
{
    static auto& functions = *new std::unordered_map<const DY*, Functions>;
    return functions;
}

} // namespace

ProxyFunc::ProxyFunc(DY& instance, rt::Key method)
    : it_(&instance),
      method_(std::move(method)),
      function_(rt::Function(rt::handler(this, &ProxyFunc::call)))
{}

rt::Value ProxyFunc::getAFunc(DY& instance, const rt::Key& method)
{
    instance.needAlive();
    if (!instance.tree().method(method)) throw rt::Error("no script method \"" + method.text() + "\"");
    rt::Ref<ProxyFunc>& kept = all()[&instance][method];
    if (!kept) kept = rt::make<ProxyFunc>(instance, method);
    return kept->function_;
}

void ProxyFunc::disposeAFunc(DY& instance, const rt::Key& method)
{
    const auto found = all().find(&instance);
    if (found == all().end()) return;
    const auto gone = found->second.extract(method); // ends last: it may hold the instance's last reference
    if (found->second.empty()) all().erase(found);
}

void ProxyFunc::disposeInDY(DY& instance) { const auto gone = all().extract(&instance); }

} // namespace game::script
