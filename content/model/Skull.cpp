#include "content/model/Skull.h"

#include "content/art/Noise.h"

namespace content::model::head {

namespace {
constexpr Slice slices[] = {{temple, 50, 49, 56}, {-12, 51.5, 52, 58}, {14, 50, 53, 50}, {30, 47, 53, 40},
                            {44, 41, 52, 28},     {56, 33, 50, 14},    {66, 22, 46, 0},  {74, 10, 40, -12}};
}

Skull::Skull(const art::Sitter& sitter)
{
    constexpr double byFace[] = {1, 1.08, 1.14, 0.95, 0.9};
    jaw_ = byFace[int(sitter.looks.face)] * (sitter.isWoman ? 0.9 : 1);
}

Slice Skull::slice(double y) const
{
    if (y < temple) return slices[0];
    std::size_t i = 1;
    while (i + 1 < std::size(slices) && slices[i].y < y)
        ++i;
    const Slice &a = slices[i - 1], &b = slices[i];
    const double share = std::min((y - a.y) / (b.y - a.y), 1.0);
    const double lower = art::smooth(10, 50, y);
    return {y, std::lerp(a.wide, b.wide, share) * std::lerp(1, jaw_, lower), std::lerp(a.front, b.front, share),
            std::lerp(a.back, b.back, share)};
}

Point Skull::at(double y, double degrees, double out) const
{
    const Slice here = slice(y);
    const double high = temple - crown + out, up = std::clamp((temple - y) / high, 0.0, 1.0);
    const double round = std::sqrt(1 - up * up), angle = glm::radians(degrees);
    const double middle = (here.front - here.back) / 2, deep = (here.front + here.back) / 2 + out;
    return place(middle + deep * round * std::cos(angle), y, (here.wide + out) * round * std::sin(angle));
}

// --- The hair

double heightAt(const Edge& edge, double degrees)
{
    const double away = std::abs(degrees);
    for (std::size_t i = 1; i < edge.size(); ++i)
        if (away <= edge[i].first)
            return std::lerp(edge[i - 1].second, edge[i].second,
                             (away - edge[i - 1].first) / (edge[i].first - edge[i - 1].first));
    return edge.back().second;
}

Edge hairline(const art::Sitter& sitter)
{
    if (sitter.isWoman) return {{0, -56}, {15, -47}, {45, -20}, {60, 10}, {75, 34}, {90, 46}, {180, 56}};
    if (sitter.age == 0 && sitter.looks.head < art::Head::softCap)
        return {{0, -34}, {18, -18}, {36, -34}, {54, -14}, {72, 6}, {90, 12}, {108, 28}, {180, 42}};
    return {{0, -44}, {30, -41}, {45, -34}, {60, -14}, {75, 8}, {90, 10}, {105, 30}, {180, 42}};
}

void softenHairline(art::Ink& ink, const art::Sitter& sitter)
{
    art::Dice dice("hairline");
    for (double degrees = -78; degrees <= 78; degrees += 2.5) {
        const double y = heightAt(hairline(sitter), degrees), x = 51 * std::sin(glm::radians(degrees));
        const double reach = dice.between(3, 10), aside = dice.between(-2, 2) + x * 0.04;
        ink.line(art::Line{{x * 0.97, y - 7}, {x, y}, {x + aside, y + reach}}, 2.6, sitter.hair().faded(0.75));
    }
}

} // namespace content::model::head
