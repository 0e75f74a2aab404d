#include "basic/language/SetLanguage.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Facts.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextField.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"

namespace game {

namespace {

using Configure = ApplicationConfigure;

const rt::Key gameLanguageKey{"gameLanguageKey"};

void showError(const rt::Value& languages)
{
    const auto& stage = rt::Stage::instance();
    const std::string found = languages.isUndefined() ? "NULL" : rt::json::write(languages);
    const std::string text = "souceObj 中缺少合法的 languagesSupported 节点 = " + found + " yyyyyy";
    const auto field = rt::make<rt::TextField>(stage.width(), stage.height(), text, "", 32, 0xFFFFFF);
    field->setMultiLine(true);
    rt::Overlay::instance().root().addChild(field);
}

bool isSupported(const std::string& language) { return std::ranges::count(Configure::languagesSupported, language); }

std::string languageOfDevice()
{
    const std::string& language = rt::Facts::instance().language;
    if (language == "zh-CN") return std::string(Configure::LANGUAGE_SIMPLIFIED);
    if (language == "zh-TW") return std::string(Configure::LANGUAGE_TRADITIONAL);
    return {};
}

std::string choose()
{
    if (Configure::languagesSupported.size() == 1) return Configure::languagesSupported[0];
    const std::string chosenBefore = rt::toText(Cookie::basic()[gameLanguageKey].orElse(""));
    if (isSupported(chosenBefore)) return chosenBefore;

    const bool followsDevice = !rt::looseEquals(Channel::sourceObj()["languageSelectSelf"], 1);
    const std::string ofDevice = languageOfDevice();
    const bool isOfDevice = followsDevice && isSupported(ofDevice);
    const std::string language = isOfDevice ? ofDevice : std::string(Configure::LANGUAGE_TRADITIONAL);
    SetLanguage::store(language);
    return language;
}

} // namespace

void SetLanguage::showSetLanguage(const rt::Handler<void()>& done)
{
    const rt::Value languages = Channel::sourceObj()["languagesSupported"];
    if (!languages.isArray() || !languages.size()) return showError(languages);
    Configure::languagesSupported.clear();
    for (const rt::Value& language : languages.items())
        Configure::languagesSupported.push_back(rt::toText(language));
    Configure::LANGUAGE = choose();
    done();
}

void SetLanguage::store(const std::string& language)
{
    Cookie::basic().set(gameLanguageKey, language);
    Cookie::forceFlush();
}

} // namespace game
