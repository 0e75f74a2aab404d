#include "runtime/display/TextFilter.h"

#include "runtime/value/Convert.h"

#include <numbers>

namespace rt {

namespace {

constexpr double widestBlur = 64;

// The mean over a window of the blur's width; of the pixels at its ends only a part counts.
void blurLine(float* line, std::ptrdiff_t step, int count, double blur)
{
    if (blur <= 1) return;
    const int whole = int((blur - 1) / 2), reach = whole + 1;
    const double part = (blur - 1) / 2 - whole;
    std::vector<double> sums(std::size_t(count + 2 * reach + 2));
    for (int i = 0; i < int(sums.size()) - 1; ++i) {
        const int at = i - reach;
        sums[std::size_t(i + 1)] = sums[std::size_t(i)] + (at >= 0 && at < count ? line[at * step] : 0);
    }
    const auto sum = [&](int from, int to) {
        return sums[std::size_t(to + reach + 1)] - sums[std::size_t(from + reach)];
    };
    for (int i = 0; i < count; ++i) {
        const double inner = sum(i - whole, i + whole), outer = sum(i - reach, i + reach);
        line[i * step] = float((inner + (outer - inner) * part) / blur);
    }
}

} // namespace

Value glow(std::uint32_t color, double alpha, double blurX, double blurY, double strength, int quality)
{
    return dropShadow(0, 0, color, alpha, blurX, blurY, strength, quality);
}

Value dropShadow(double distance, double angle, std::uint32_t color, double alpha, double blurX, double blurY,
                 double strength, int quality)
{
    return record({{"distance", distance},
                   {"angle", angle},
                   {"color", color},
                   {"alpha", alpha},
                   {"blurX", blurX},
                   {"blurY", blurY},
                   {"strength", strength},
                   {"quality", quality}});
}

TextFilter::TextFilter(const Value& settings)
    : color(toUint(settings["color"]) & 0xFFFFFF),
      alpha(std::clamp(finiteOr(settings["alpha"], 1), 0.0, 1.0)),
      blurX(std::clamp(finiteOr(settings["blurX"], 0), 0.0, widestBlur)),
      blurY(std::clamp(finiteOr(settings["blurY"], 0), 0.0, widestBlur)),
      strength(std::max(finiteOr(settings["strength"], 1), 0.0)),
      quality(std::clamp(toInt(settings["quality"].orElse(1)), 1, 15))
{
    const double distance = std::clamp(finiteOr(settings["distance"], 0), -widestBlur, widestBlur);
    const double angle = finiteOr(settings["angle"], 0) * std::numbers::pi / 180;
    dx = int(std::lround(distance * std::cos(angle)));
    dy = int(std::lround(distance * std::sin(angle)));
}

int TextFilter::reach() const
{
    return int(std::ceil(std::max(blurX, blurY) / 2)) * quality + std::max(std::abs(dx), std::abs(dy));
}

void TextFilter::apply(Bitmap& picture) const
{
    const int width = picture.width(), height = picture.height();
    std::vector<float> light(std::size_t(width) * std::size_t(height));
    const auto pixels = picture.pixels();
    for (std::size_t i = 0; i < light.size(); ++i)
        light[i] = pixels[i * 4 + 3];
    for (int pass = 0; pass < quality; ++pass) {
        for (int y = 0; y < height; ++y)
            blurLine(&light[std::size_t(y) * std::size_t(width)], 1, width, blurX);
        for (int x = 0; x < width; ++x)
            blurLine(&light[std::size_t(x)], width, height, blurY);
    }

    for (int y = std::max(dy, 0); y < height + std::min(dy, 0); ++y) {
        for (int x = std::max(dx, 0); x < width + std::min(dx, 0); ++x) {
            auto* over = &pixels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4];
            const double shine = std::min(light[std::size_t((y - dy) * width + x - dx)] * strength, 255.0) * alpha;
            const double under = shine * (255 - over[3]) / 255, both = over[3] + under;
            if (under <= 0) continue;
            for (int i = 0; i < 3; ++i) {
                const int own = int(color >> (16 - 8 * i) & 0xFF);
                over[i] = std::uint8_t(std::lround((over[i] * over[3] + own * under) / both));
            }
            over[3] = std::uint8_t(std::min(std::lround(both), 255L));
        }
    }
}

} // namespace rt
