#include "script/ScriptManager.h"

#include "script/Script.h"
#include "utils/resource/Resources.h"

namespace game::script {

ScriptManager& ScriptManager::instance() { return rt::singleton<ScriptManager>(); }

void ScriptManager::setup(const rt::Value& root)
{
    Script::init(root);
    models_.clear();
}

void ScriptManager::loadAsCriptSingleClass(const std::string& path, const std::string& name, const Done& done)
{
    loadASCriptArrClasses({path}, {name}, done);
}

void ScriptManager::loadASCriptArrClasses(const std::vector<std::string>& paths, const std::vector<std::string>& names,
                                          const Done& done)
{
    for (std::size_t i = 0; i < paths.size(); ++i) {
        if (paths[i].empty()) continue;
        Model* model = find(&Model::path, paths[i]);
        if (!model) {
            loadASCriptFromString(paths[i], i < names.size() ? names[i] : "", "");
            model = models_.back().get();
            model->text.reset();
        }
        if (model->text) continue; // what was missing is asked for again
        const rt::Value text = Resources::readChecked("Rozeza", paths[i], DataType::string);
        if (text.isText()) model->text = text.text();
    }
    if (done) done();
}

void ScriptManager::loadASCriptFromString(const std::string& path, const std::string& name, const std::string& text)
{
    models_.push_back(std::make_unique<Model>(Model{path, name, text, false, {}}));
}

rt::Ref<DY> ScriptManager::getASCriptClassWithName(std::string_view name, Mode mode)
{
    return instanceOf(find(&Model::name, name), mode);
}

rt::Ref<DY> ScriptManager::getASCriptClassWithUrl(std::string_view path, Mode mode)
{
    return instanceOf(find(&Model::path, path), mode);
}

ScriptManager::Model* ScriptManager::find(std::string Model::* key, std::string_view value)
{
    const auto found = std::ranges::find_if(models_, [&](const auto& model) { return (*model).*key == value; });
    return found == models_.end() ? nullptr : found->get();
}

rt::Ref<DY> ScriptManager::instanceOf(Model* model, Mode mode)
{
    if (!model) return {};
    if (model->text && !model->isParsed) {
        GenTree::parse(*model->text);
        model->isParsed = true;
    }
    const rt::Key name(model->name);
    if (!GenTree::hasScript(name)) return {};
    if (mode == Mode::newClass) return model->text ? Script::make(name) : rt::Ref<DY>();
    if (!model->shared) model->shared = Script::make(name);
    return model->shared;
}

} // namespace game::script
