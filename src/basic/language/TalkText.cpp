#include "basic/language/TalkText.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "utils/configure/Configures.h"

namespace game {

namespace {

using rt::Key;
using rt::Value;

struct Condition
{
    const char* inLine;
    const char* ofGeneral;
    int weight;
};
constexpr int thisVeryGeneral = 100;
constexpr Condition conditions[] = {{"genId", "id", thisVeryGeneral}, {"roleType", "roleType", 1},
                                    {"quality", "quality", 1},        {"sex", "sex", 1},
                                    {"ageType", "ageType", 1},        {"kingSign", "kingSign", 1}};

struct Talk
{
    const Key& module;
    const Key& group;
    const Value& general;
    const TalkScene& scene;
    bool isInsideLine = false; // how a general calls himself is a line of its own, which cannot hold that again
};

std::string errorText(const Talk& talk, std::string_view error)
{
    std::string text = rt::textOf("模块", talk.module.text(), "类型", talk.group.text(), error, " 武将(");
    if (!talk.general.isNothing())
        for (const auto& condition : conditions)
            text += rt::textOf(condition.ofGeneral, ":", talk.general[condition.ofGeneral], " ");
    text += ")";
    if (!talk.scene.sourceCity.isNothing()) text += rt::textOf("起始城池:", talk.scene.sourceCity["name"]);
    if (!talk.scene.targetCity.isNothing()) text += rt::textOf("目标城池:", talk.scene.targetCity["name"]);
    return text;
}

// --- Choosing

constexpr int unfit = -1; // still better than to say nothing

int score(const Value& line, const Talk& talk)
{
    const Value boxId = talk.scene.boxGeneral["id"];
    const bool isOfBox = !boxId.isNothing() && rt::looseEquals(boxId, line["genId"]);
    int score = isOfBox ? thisVeryGeneral : 0;
    for (const auto& condition : conditions) {
        const Value wanted = line[condition.inLine];
        if (wanted.isNothing()) continue;
        if (!rt::looseEquals(wanted, talk.general[condition.ofGeneral])) return isOfBox ? thisVeryGeneral : unfit;
        score += condition.weight;
    }
    return score;
}

Value choose(const Value& lines, const Talk& talk)
{
    std::vector<Value> best;
    int bestScore = unfit;
    for (const Value line : lines.items()) {
        const int own = score(line, talk);
        if (own < bestScore) continue;
        if (own > bestScore) best.clear();
        bestScore = own;
        best.push_back(line);
    }
    return best[std::size_t(rt::randomIndex(int(best.size())))];
}

// --- Filling

std::string speak(const Talk& talk);

std::optional<std::string> replacementOf(std::string_view placeholder, const Talk& talk)
{
    if (!placeholder.starts_with('[') || !placeholder.ends_with(']')) return {};
    const std::string name(placeholder.substr(1, placeholder.size() - 2));
    if (name == "name" || name == "xing" || name == "ming" || name == "zi") return rt::toText(talk.general[name]);
    if (name == "gameMoney" || name == "userMoney" || name == "food")
        return rt::toText(double(rt::toInt64(mainBlock()[name])));
    if (name == "oneself" && !talk.isInsideLine) return speak({"oneself", "oneself", talk.general, {}, true});
    if (name == "sourceCity" && !talk.scene.sourceCity.isNothing()) return rt::toText(talk.scene.sourceCity["name"]);
    if (name == "targetCity" && !talk.scene.targetCity.isNothing()) return rt::toText(talk.scene.targetCity["name"]);
    return {};
}

std::string speak(const Talk& talk)
{
    static const Key talkText{"talkText"};
    const Value lines = Configures::getConfigure(talkText, TalkText::NAME)[talk.module][talk.group];
    if (lines.size() == 0 || talk.general.isNothing()) return errorText(talk, "缺少语言池。");

    const Value line = choose(lines, talk);
    if (line["text"].isNothing()) return errorText(talk, "缺少语言数据。");
    std::string text = rt::toText(line["text"]);
    for (const Value placeholder : line["repArr"].items())
        if (const auto replacement = replacementOf(placeholder.text(), talk))
            text = rt::replaceFirst(text, placeholder.text(), *replacement);
    return text;
}

} // namespace

std::string TalkText::getLanguage(const Key& module, const Key& group, const Value& general, const TalkScene& scene)
{
    return speak({module, group, general, scene});
}

void TalkText::addMsgToBox(const Key& module, const Key& group, const Value& general, const TalkScene& scene)
{
    showMsg(module, getLanguage(module, group, general, scene), scene.boxGeneral);
}

} // namespace game
