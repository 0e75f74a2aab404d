#include "utils/textures/BasicTextures.h"

#include "runtime/display/Texture.h"
#include "utils/DelayCall.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

constexpr int window = 3000; // milliseconds

struct Price // bytes a pixel
{
    std::string_view format;
    double powerOfTwo, rectangle; // the sides of the texture
};
constexpr Price prices[]{
    {"bgraPacked4444", 3, 2}, {"bgrPacked565", 3, 2},    {"bgra", 6, 4}, {"rgbaHalfFloat", 12, 8},
    {"compressed", 6, 4},     {"compressedAlpha", 6, 4}, // whose pictures lie unpacked in memory
};

double costOf(const rt::GpuTexture& texture)
{
    const auto price = std::ranges::find(prices, texture.format(), &Price::format);
    if (price == std::end(prices) || texture.isCube()) return 0;
    return (texture.isPowerOfTwo() ? price->powerOfTwo : price->rectangle) * texture.width() * texture.height();
}

class Account : public rt::Counted
{
public:
    static Account& instance() { return rt::singleton<Account>(); }

    void open(double bytes)
    {
        limit_ = bytes;
        if (std::exchange(isOpen_, true)) return;
        rt::GpuTexture::setLedger(rt::handler(this, &Account::onMade), rt::handler(this, &Account::onDisposed));
        DelayCall::addTimeEvtFun(BasicTextures::NAME, rt::function(this, &Account::endWindow), 0, window, window);
    }

    void look()
    {
        if (cost < limit_) return;
        if (isFreed_)
            isOwed_ = true;
        else
            free();
    }

    void free()
    {
        Textures::freeMemary();
        isFreed_ = true;
        isOwed_ = false;
    }

    double cost = 0;

private:
    void onMade(rt::GpuTexture& texture)
    {
        texture.costMemary = costOf(texture);
        cost += texture.costMemary;
        look();
    }

    // What was made before the account was opened never cost anything.
    void onDisposed(rt::GpuTexture& texture) { cost -= std::exchange(texture.costMemary, 0); }

    void endWindow()
    {
        if (isOwed_) free();
        isFreed_ = false;
    }

    double limit_ = 0;
    bool isOpen_ = false, isFreed_ = false, isOwed_ = false;
};

} // namespace

void BasicTextures::setLimitMemary(double bytes) { Account::instance().open(bytes); }

void BasicTextures::freeMemary(bool force)
{
    if (force) Account::instance().free();
    Account::instance().look();
}

double BasicTextures::costMemary() { return Account::instance().cost; }

} // namespace game
