#include "sections/guide/FreePlace.h"

#include "component/UiBaseConfig.h"
#include "component/text/Letters.h"
#include "core/Sections.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double detour = 0.2; // in pixels, for each square pixel of words that it spares

void addWords(const rt::Node2D& node, std::vector<rt::Rect>& words)
{
    const auto* sprite = dynamic_cast<const rt::Sprite*>(&node);
    if (!sprite || !sprite->visible()) return;
    const auto* field = dynamic_cast<const rt::TextField*>(sprite);
    if (field && !field->text().empty()) words.push_back(lettersOf(*field));
    for (const auto& child : sprite->children())
        addWords(*child, words);
}

std::vector<rt::Rect> wordsOnStage()
{
    std::vector<rt::Rect> words;
    for (const auto& screen :
         {Sections::nearActSection(), Sections::getSection("TopBar"), Sections::getSection("BottomBar")})
        if (screen)
            for (const auto& root : {screen->bottomSprite(), screen->topSprite()})
                addWords(*root, words);
    return words;
}

double common(const rt::Rect& a, const rt::Rect& b) // in square pixels
{
    const double width = std::min(a.right(), b.right()) - std::max(a.x, b.x),
                 height = std::min(a.bottom(), b.bottom()) - std::max(a.y, b.y);
    return std::max(width, 0.0) * std::max(height, 0.0);
}

} // namespace

rt::Point freePlaceBeside(const rt::Rect& thing, double width, double height)
{
    const auto words = wordsOnStage();
    const double gap = Ui::verSpace2(), right = Ui::stageW() - gap - width, bottom = Ui::stageH() - gap - height;
    const double middleX = thing.x + thing.width / 2, middleY = thing.y + thing.height / 2;
    std::vector columns{std::clamp(middleX - width / 2, gap, std::max(right, gap))},
        rows{thing.y - gap - height, thing.bottom() + gap};
    for (double x = gap; x <= right; x += width / 4)
        columns.push_back(x);
    for (double y = gap; y <= bottom; y += height / 2)
        rows.push_back(y);

    rt::Point best{columns.front(), gap};
    double least = std::numeric_limits<double>::max();
    for (const double y : rows)
        for (const double x : columns) {
            const rt::Rect card{x, y, width, height};
            if (y < gap || y > bottom || common(card, thing) > 0) continue;
            double cost = std::hypot(x + width / 2 - middleX, y + height / 2 - middleY);
            for (const rt::Rect& word : words)
                cost += detour / Ui::standardScale() * common(card, word);
            if (cost < least) least = cost, best = {x, y};
        }
    return best;
}

} // namespace game
