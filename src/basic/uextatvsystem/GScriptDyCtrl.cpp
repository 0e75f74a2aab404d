#include "basic/uextatvsystem/GScriptDyCtrl.h"

#include "basic/usrdtsystem/UsrDtErrorMsg.h"
#include "script/Script.h"
#include "utils/DelayCall.h"

namespace game {

using script::GenTree;

GScriptDyCtrl& GScriptDyCtrl::instance() { return rt::singleton<GScriptDyCtrl>(); }

void GScriptDyCtrl::loadScriptFromString(const rt::Key& className, const std::string& text)
{
    if (text.empty()) return;
    texts_.try_emplace(className, text);
    if (GenTree::hasScript(className)) return;
    try {
        GenTree::parse(text);
    } catch (const rt::Error& error) {
        UsrDtErrorMsg::reportError(NAME, rt::textOf(" 解析脚本出错，注意查找 className = ", className.text(),
                                                    " err = ", error.text(), " dump = line ", error.id()));
    }
}

rt::Ref<script::DY> GScriptDyCtrl::getCustAsClass(const rt::Key& className, const std::string& text)
{
    if (!GenTree::hasScript(className)) {
        const auto stored = texts_.find(className);
        loadScriptFromString(className, stored == texts_.end() ? text : std::string(stored->second));
        if (!GenTree::hasScript(className)) return {};
    }
    auto made = script::Script::make(className);
    ++groups_.try_emplace(className, Group{GenTree::find(className)}).first->second.times;
    return made;
}

void GScriptDyCtrl::returnCustAsClass(const rt::Ref<script::DY>& instance, const rt::Key& className, bool force)
{
    constexpr int delay = 1000; // frames
    if (!instance) return;
    instance->dispose();
    const auto found = groups_.find(className);
    if (found == groups_.end()) return;
    found->second.times = force ? 0 : found->second.times - 1;
    if (isScriptStrLoaded(className))
        DelayCall::add(NAME, rt::function(this, &GScriptDyCtrl::disposeGenTree), 1, delay, 1, false, true, {className});
}

void GScriptDyCtrl::disposeGenTree(const std::string& className)
{
    const auto found = groups_.find(className);
    if (found == groups_.end() || found->second.times > 0) return;
    found->second.tree->release();
    groups_.erase(found);
    Log::print(NAME, "disposeGenTree  释放脚本：" + className);
}

} // namespace game
