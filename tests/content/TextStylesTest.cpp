// Every text style that screens ask for has a look, made of names that the UI knows.
#include "content/features/features.h"

#include <set>

namespace {

const std::vector<std::string> styleNames{
#define STYLE(name) #name,
#include "basic/component/text/QmTFStyle.inc"
};
const std::set<std::string> uiNames{
#define VALUE(Type, name, ...) #name,
#include "component/UiBaseConfig.inc"
};

rt::Value table(std::string_view name)
{
    for (const auto* feature : content::allFeatures())
        for (const auto& table : feature->tables)
            if (table.name == name) return table.rows();
    return {};
}

} // namespace

TEST(TextStyles, HaveALookEach)
{
    const auto styles = table("qmTFStyleCfg");
    EXPECT_EQ(styleNames.size(), 151u);
    EXPECT_EQ(styles.size(), 151);
    for (const auto& name : styleNames) {
        const auto looks = styles[name];
        EXPECT_GE(looks.size(), name == "Fenghou_TF" ? 11 : name == "Task_Section_TF" ? 7 : 6) << name;
        for (const auto& look : looks.items())
            for (const auto& [property, value] : look.entries()) {
                const bool isFont = property == "fontName";
                EXPECT_TRUE(!value.isText() || isFont || uiNames.contains(std::string(value.text()))) << name;
            }
    }
}
