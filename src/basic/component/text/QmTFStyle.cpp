#include "basic/component/text/QmTFStyle.h"

#include "runtime/value/Json.h"
#include "utils/configure/Configures.h"

namespace game {

namespace {

// For when the configuration lacks them. The last one is for all other names.
constexpr std::string_view builtIn = R"({
    "Title_TF2": [{"fontName": "bitmapFont", "fontSize": "fontSize2"},
                  {"color": "fontColor3"}, {"color": "fontColor2"}, {"color": "fontColor3"}, {"color": "fontColor5"}],
    "Atv_Intro": [{"fontName": "bitmapFont", "fontSize": "fontSize2"}, {"color": "fontColor2"}, {"color": "fontColor4"}],
    "ServerType_TF": [{"fontName": "bitmapFont", "fontSize": "fontSize1", "color": "fontColor3"}],
    "Name_TF": [{"fontName": "flashFont", "fontSize": "fontSize3", "color": "fontColor3"}],
    "": [{"fontName": "bitmapFont", "fontSize": "fontSize1", "color": "fontColor1"}]
})";

} // namespace

rt::Value QmTFStyle::getTextObjArr(const rt::Key& style)
{
    static const auto& own = *new rt::Value(rt::json::parse(builtIn));
    const auto given = Configures::getConfigure("qmTFStyleCfg", NAME);
    const auto definition = given.has(style) ? given[style] : own[style];
    return definition.size() ? definition : own[""];
}

} // namespace game
