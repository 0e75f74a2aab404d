// Scripts by resource path, as the makers of the game delivered them: reads them in batches and hands out instances of
// their classes, one shared by all who ask or a new one each time. A source is parsed when an instance is first asked
// for, and its errors reach who asked.
#pragma once

#include "script/DY.h"

namespace game::script {

class ScriptManager
{
public:
    static ScriptManager& instance();

    enum class Mode
    {
        single,
        newClass
    };

    void setup(const rt::Value& root); // starts the script language

    // The callback has run when the call returns. Names stand at the places of their paths.
    using Done = std::function<void()>;
    void loadAsCriptSingleClass(const std::string& path, const std::string& name, const Done& done = {});
    void loadASCriptArrClasses(const std::vector<std::string>& paths, const std::vector<std::string>& names,
                               const Done& done = {});
    void loadASCriptFromString(const std::string& path, const std::string& name, const std::string& text);

    rt::Ref<DY> getASCriptClassWithName(std::string_view name, Mode mode = Mode::single);
    rt::Ref<DY> getASCriptClassWithUrl(std::string_view path, Mode mode = Mode::single);

private:
    struct Model
    {
        std::string path, name;
        std::optional<std::string> text;
        bool isParsed = false;
        rt::Ref<DY> shared;
    };
    template <class T>
    friend T& rt::singleton();
    ScriptManager() = default;

    Model* find(std::string Model::* key, std::string_view value);
    rt::Ref<DY> instanceOf(Model* model, Mode mode);

    std::vector<std::unique_ptr<Model>> models_;
};

} // namespace game::script
