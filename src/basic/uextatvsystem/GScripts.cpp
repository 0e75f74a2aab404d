#include "basic/uextatvsystem/GScripts.h"

#include "basic/LocalResPath.h"
#include "basic/uextatvsystem/GScriptDyCtrl.h"
#include "script/Script.h"
#include "utils/Log.h"
#include "utils/resource/Resources.h"

namespace game {

GScripts& GScripts::instance() { return rt::singleton<GScripts>(); }

void GScripts::initFun()
{
    DataBase::initFun();
    script::Script::init(script::Script::root());
}

void GScripts::runScript(const rt::Key& name, const rt::Arguments& arguments)
{
    init();
    if (!scripts_.contains(name)) {
        auto& entry = scripts_[name];
        const rt::Value text = Resources::readChecked(NAME, LocalResPath::getDyUrl(name.text()), DataType::string);
        if (text.isText()) entry = GScriptDyCtrl::instance().getCustAsClass(name, std::string(text.text()));
    }
    const auto script = scripts_[name];
    if (!script) return Log::print(NAME, name.text() + " 脚本不存在，什么都不做！！！");
    script->run(rt::Key("init"), arguments);
}

} // namespace game
