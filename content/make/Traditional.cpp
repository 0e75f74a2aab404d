#include "content/make/Traditional.h"

#include "runtime/value/Text.h"

#include <iconv.h>
#include <opencc/SimpleConverter.hpp>

namespace content {

namespace {

using rt::Value;

// All that stands under such a key, however deep in the table, is no text for the player alone.
using Place = std::pair<std::string_view, std::string_view>;
constexpr Place kept[]{
    {"fightSkill", "type"},        // of an action, for the rules
    {"fightSkill", "motion"},      // likewise
    {"language", "fight_yishang"}, // these two choose a picture
    {"language", "fight_qusan"},
    {"basicPub", "iconFace"}, // the names of emoticons travel in chat lines, to players of either language
};

// Where one simplified sign stands for several, and the dictionary takes the wrong one.
constexpr std::pair<const char*, const char*> corrections[]{
    {"嶽", "岳"},         {"出徵", "出征"},         {"]天后", "]天後"},   {"勤于", "勤於"},     {"用于", "用於"},
    {"發魔", "髮魔"},     {"發白", "髮白"},         {"書檯", "書臺"},     {"複命", "覆命"},     {"一隻差", "一只差"},
    {"冷麵", "冷面"},     {"迴音", "回音"},         {"甲里", "甲裡"},     {"會里", "會裡"},     {"連幹", "連乾"},
    {"相托", "相託"},     {"缺人喂", "缺人餵"},     {"一杆槍", "一桿槍"}, {"周充", "週充"},     {"]周第", "]週第"},
    {"範歸", "范歸"},     {"扇是松的", "扇是鬆的"}, {"門松得", "門鬆得"}, {"有松門", "有鬆門"}, {"逾周", "逾週"},
    {"甲制袍", "甲製袍"}, {"匠所制", "匠所製"},     {"制弓", "製弓"},     {"將準了", "將准了"}, {"並刀", "并刀"},
    {"只並", "只併"},     {"三杆", "三桿"},         {"困了，", "睏了，"}, {"曲力", "麴力"},     {"未愈", "未癒"},
    {"百裡", "百里"}};
// One sign for the jar of wine and the altar: a jar is what is counted, or opened.
constexpr const char* countedJars[]{"一", "兩", "三", "幾", "每", "那", "0", "5", "]", "開"};
constexpr std::string_view keptAlone[]{"范", "于", "余", "征"}; // names, and a seal

// These are traditional signs too, so alone they stay. In these words they are meant otherwise, and so are some others.
// The last words keep signs that alone are changed.
constexpr std::u32string_view twofold = U"干杆于征准范丑斗采岳郁划伙仆咸游涌杰占朴夸凶筑尸辟托";
constexpr std::string_view words =
    "准备 于何 过于 之于 止于 威于 当于 注册 游戏 战斗 并入 一并 尽管 修筑 农历 斗鸡 裹尸 称赞 喂饱 "
    "游客 征收 布阵 有余 喽啰 借口 凶顽 一周 占下 干杯 发魔 鉴坛 五谷 "
    "皇后 太后 王后 吕后 母后 后妃 后羿 后土 千里 万里 百里 十里 二里 三里 五里 八里 公里 故里 乡里 邻里 里正 "
    "里程 茶几 人云 亦云 云云 所云 起于 并刀";

// These are changed alone too, but players of the traditional game type them as well: 阿里山, 天后, 張三丰.
constexpr std::string_view ofBothScripts = "里后台丰岩并栗吁污泄雇霉咨檐";

// The signs that simplified texts are written in.
std::vector<std::string> commonSigns()
{
    std::vector<std::string> signs;
    const iconv_t decoder = iconv_open("UTF-8", "GB2312");
    for (int row = 0xB0; row <= 0xF7; ++row)
        for (int cell = 0xA1; cell <= 0xFE; ++cell) {
            char code[]{char(row), char(cell)}, sign[3], *in = code, *out = sign;
            std::size_t left = sizeof code, room = sizeof sign;
            if (iconv(decoder, &in, &left, &out, &room) == 0) signs.emplace_back(sign, out);
        }
    iconv_close(decoder);
    return signs;
}

bool isPlain(std::string_view text)
{
    return std::ranges::all_of(text, [](unsigned char sign) { return sign < 0x80; });
}

Value converted(std::string_view table, const Value& value)
{
    if (value.isText()) return inTraditional(std::string(value.text()));
    if (!value.isArray() && !value.isRecord()) return value;
    const Value copy = value.isArray() ? rt::array() : rt::record();
    if (value.isArray())
        for (const Value member : value.items())
            copy.push(converted(table, member));
    else
        for (const auto& [key, member] : value.entries())
            copy.set(key, std::ranges::count(kept, Place(table, key.text())) ? rt::deepCopy(member)
                                                                             : converted(table, member));
    return copy;
}

} // namespace

std::string inTraditional(const std::string& text)
{
    static const opencc::SimpleConverter converter("s2tw.json"); // Taiwan's forms, but not its other words
    if (isPlain(text) || std::ranges::count(keptAlone, text)) return text;
    if (text == "坛") return "罈"; // a unit
    if (text == "杆") return "桿"; // likewise
    if (text == "钟") return "鐘"; // a name, after a pitch
    std::string result = converter.Convert(text);
    for (const auto& [wrong, right] : corrections)
        result = rt::replaceAll(result, wrong, right);
    for (const std::string before : countedJars)
        result = rt::replaceAll(result, before + "壇", before + "罈");
    return result;
}

std::string traditionalPath(std::string_view path) { return rt::textOf("res/traditional/", path); }

Value traditionalSpelling()
{
    std::string to = inTraditional(std::string(words)), from = rt::textOf(words, " ", to);
    to += " " + to; // traditional words stay
    for (const std::string& sign : commonSigns()) {
        const std::string other = inTraditional(sign);
        if (other == sign || twofold.find(rt::toCodePoints(sign)) != twofold.npos) continue;
        from += " " + sign;
        to += " " + other;
    }
    return rt::record({{"from", from}, {"to", to}, {"ofBothScripts", ofBothScripts}});
}

Value inTraditional(std::string_view name, const Value& table) { return converted(name, table); }

} // namespace content
