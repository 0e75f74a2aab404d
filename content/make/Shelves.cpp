#include "content/make/Shelves.h"

#include <numeric>

namespace content {

std::vector<std::optional<Place>> placeOnShelves(const std::vector<Size>& sizes, int width, int height)
{
    std::vector<std::size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater{}, [&](std::size_t i) { return sizes[i].height; });

    std::vector<std::optional<Place>> places(sizes.size());
    int x = 0, y = 0, shelf = 0;
    for (const auto i : order) {
        const int needed = sizes[i].width + 2 * edge;
        if (x + needed > width) {
            y += shelf;
            x = shelf = 0;
        }
        const int high = sizes[i].height + 2 * edge;
        if (y + high > height && y + x > 0) continue;
        places[i] = Place{x + edge, y + edge};
        x += needed;
        shelf = std::max(shelf, high);
    }
    return places;
}

} // namespace content
