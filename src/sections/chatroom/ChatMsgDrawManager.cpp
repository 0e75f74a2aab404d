#include "sections/chatroom/ChatMsgDrawManager.h"

#include "component/UiBaseConfig.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Text.h"
#include "sections/chatroom/ChatroomXML.h"
#include "utils/ApplicationState.h"
#include "utils/resource/Resources.h"

#include <numeric>

namespace game {

namespace {

constexpr int iconWidthArr[]{50, 42}, margin = 15;
constexpr std::uint32_t longColor = 0x342013, titleColor = 0xB800CE;
constexpr std::u32string_view closingMarks = U"，？！：；、。·~,.?!`:;）)…";

using Units = std::span<const std::string>;

std::string fontTag(std::uint32_t rgb)
{
    return "<font color=\"#" + rt::toHex(0x1000000 | (rgb & 0xFFFFFF)).substr(1) + "\">";
}
bool isTag(const std::string& unit) { return unit.size() > 1 && unit.front() == '<'; }

// What a line may not end within: a tag, an escaped sign, a character.
std::vector<std::string> unitsOf(std::string_view text)
{
    constexpr std::size_t longestSign = 6;
    const std::u32string points = rt::toCodePoints(text);
    std::vector<std::string> units;
    for (std::size_t at = 0, end = 0; at < points.size(); at = end + 1) {
        end = points[at] == '<' ? points.find('>', at) : points[at] == '&' ? points.find(';', at) : at;
        if (end == points.npos || (points[at] == '&' && end - at > longestSign)) end = at;
        units.push_back(rt::fromCodePoints(std::u32string_view(points).substr(at, end + 1 - at)));
    }
    return units;
}

} // namespace

// --- One drawing

class ChatMsgDrawManager::Pen
{
public:
    Pen(ChatMsgDrawManager& desk, std::uint32_t color) : desk_(desk), field_(*desk.recordTF), carried_(fontTag(color))
    {}

    void draw(const Icon& icon)
    {
        const auto& strip = desk_.iconBmdArr_.at(icon.strip);
        if (isOver_ || !strip) return;
        const double scale = double(desk_.lineHeight[1]) / strip->height(), width = iconWidthArr[icon.strip] * scale;
        if (x_ + width > desk_.backWidth) newLine();
        desk_.msgBmd_->draw(*strip, scale, scale, x_ + 3 - icon.cell * width, y_ - 2, true,
                            rt::Rect{x_ + 3, y_ - 2, width, double(desk_.lineHeight[1])});
        hasIcon_ = true;
        advance(width + 2);
    }

    void draw(const std::string& text)
    {
        const auto all = unitsOf(text);
        for (Units rest = all; !rest.empty() && !isOver_;) {
            const std::size_t count = isTag(rest.front()) ? 1 : drawChunk(rest);
            for (const std::string& unit : rest.first(count))
                if (isTag(unit)) carried_ += unit;
            rest = rest.subspan(count);
        }
    }

    rt::Point extent;

private:
    // Gives how much of it is drawn: nothing when a new line had to begin.
    std::size_t drawChunk(Units rest)
    {
        std::size_t count = longestFit(rest);
        if (!count) {
            const bool closes = closingMarks.find(rt::toCodePoints(rest.front())) != closingMarks.npos;
            if (x_ > 0 && (!closes || std::exchange(hasPulledBack_, true))) return newLine(), 0;
            count = 1;
        }
        isOver_ = line_ >= maxLineNum - 1;
        isOver_ ? field_.setText("......") : compose(rest.first(count));
        field_.draw(*desk_.msgBmd_, 1, x_, y_);
        advance(field_.textWidth());
        return count;
    }

    std::size_t longestFit(Units rest)
    {
        const auto fits = [&](std::size_t count) {
            compose(rest.first(count));
            return x_ + field_.textWidth() + margin <= desk_.backWidth;
        };
        std::size_t low = 0, high = rest.size();
        if (fits(high)) return high;
        while (high - low > 1) {
            const std::size_t middle = (low + high) / 2;
            (fits(middle) ? low : high) = middle;
        }
        return low;
    }

    // Tags that are left open do the field no harm, so those of the rest are not needed to close them.
    void compose(Units chunk) { field_.setMarkup(std::accumulate(chunk.begin(), chunk.end(), carried_)); }

    void newLine()
    {
        y_ += desk_.lineHeight[std::exchange(hasIcon_, false)];
        x_ = 0;
        ++line_;
        hasPulledBack_ = false;
    }

    void advance(double width)
    {
        x_ += width;
        extent = {std::max(extent.x, x_), std::max(extent.y, y_)};
    }

    ChatMsgDrawManager& desk_;
    rt::CanvasText& field_;
    std::string carried_; // all tags so far
    double x_ = 0, y_ = 0;
    int line_ = 0;
    bool hasIcon_ = false, hasPulledBack_ = false, isOver_ = false;
};

// --- The manager

void ChatMsgDrawManager::setup()
{
    if (msgBmd_) return;
    backWidth = int(UiBaseConfig::px(450));
    recordTF->setFont(UiBaseConfig::flashFont());
    recordTF->setSize(UiBaseConfig::fontSize0());
    recordTF->setWidth(backWidth + 100);
    recordTF->setText("我的名字");
    const int singleLineHeight = recordTF->textHeight() + 5;
    lineHeight = {singleLineHeight, singleLineHeight + 6};
    msgBmd_ = rt::make<rt::Bitmap>(int(backWidth + UiBaseConfig::px(50)), (singleLineHeight + 1) * maxLineNum);

    for (std::size_t i = 0; i < iconBmdArr_.size(); ++i)
        if (const auto file = Resources::readData(NAME, rt::textOf("textures/chat/cicon", i, ".png"), DataType::binary)
                                  .as<rt::ByteBuffer>())
            iconBmdArr_[i] = rt::decodeNow(file->view());
    const rt::Value config = ChatroomXML::chatroomConfig();
    iconLimit_ = rt::toInt(config["iconLimit"]);
    for (const rt::Value face : config["iconFace"].items())
        iconList_[rt::toCodePoints(rt::textOf("/", face["name"]))] = {rt::toInt(face["className"]) != 0,
                                                                      rt::toInt(face["index"])};
}

void ChatMsgDrawManager::refreshChatMsgModeTexture(ChatMsgModel& model, bool isShort, std::uint32_t argb)
{
    model.chenghao = rt::replaceAll(model.chenghao, "\n", "");
    const bool hasTitle = isShort && !model.chenghao.empty();
    const std::string title =
        hasTitle ? fontTag(titleColor) + "[" + rt::escapeMarkup(model.chenghao) + "]</font> " : "";
    std::vector<Segment> segments;
    TranslateTextToVector(title + rt::replaceAll(model.msg, "\n", ""), segments);

    msgBmd_->clear();
    Pen pen(*this, isShort ? argb : longColor);
    for (const Segment& segment : segments)
        std::visit([&](const auto& part) { pen.draw(part); }, segment);

    model.dropTexture();
    if (!ApplicationState::activate()) return;
    model.texture = rt::GpuTexture::fromBitmap(msgBmd_, model.id, "bgraPacked4444");
    model.width = pen.extent.x + 5;
    model.height = pen.extent.y + lineHeight[0];
}

void ChatMsgDrawManager::TranslateTextToVector(std::string_view text, std::vector<Segment>& segments) const
{
    std::u32string plain, candidate;
    int icons = 0;
    for (const char32_t character : rt::toCodePoints(text)) {
        const bool opens = character == '/' && icons < iconLimit_;
        if (opens) plain += std::exchange(candidate, {});
        (opens || !candidate.empty() ? candidate : plain) += character;
        if (const auto found = iconList_.find(candidate); found != iconList_.end()) {
            segments.emplace_back(rt::fromCodePoints(std::exchange(plain, {})));
            segments.emplace_back(found->second);
            candidate.clear();
            ++icons;
        } else if (candidate.size() > ICONNAME_MAX) {
            plain += std::exchange(candidate, {});
        }
    }
    plain += candidate;
    if (!plain.empty()) segments.emplace_back(rt::fromCodePoints(plain));
}

} // namespace game
