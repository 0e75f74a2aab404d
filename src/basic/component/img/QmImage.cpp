#include "basic/component/img/QmImage.h"

#include "component/UiBaseConfig.h"
#include "utils/resource/Resources.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

constexpr auto cfgPath = "textures/textureAtlasObj/textureAllCfg.obj";

rt::Pool<QmImage>& pool()
{
    static rt::Pool<QmImage> one(QmImage::NAME, &QmImage::sclear);
    return one;
}

rt::Value planOf(const rt::Key& name)
{
    static auto& plans = *new rt::Value;
    if (!plans.isRecord()) plans = Resources::readData(QmImage::NAME, cfgPath, DataType::object);
    return plans[name];
}

// Numbers are pixels of the design, names are those of the UI's sizes, which are worked out already.
rt::Value valueOf(const rt::Value& entry)
{
    return entry.isNumber() ? entry.number() * UiBaseConfig::standardScale() : UiBaseConfig::getProper(entry);
}

// A missing side follows from the other. A plan without any leaves the picture's own size.
rt::Point sizeOf(const rt::Value& plan, const rt::Point& picture)
{
    rt::Point size{rt::finiteOr(valueOf(plan["width"]), 0), rt::finiteOr(valueOf(plan["height"]), 0)};
    const double ratio = plan["scaleWH"].truthy() ? rt::toNumber(plan["scaleWH"]) : picture.x / picture.y;
    if (size.x == 0 && size.y == 0) return picture;
    if (size.y == 0) size.y = size.x / ratio;
    if (size.x == 0) size.x = size.y * ratio;
    return size;
}

rt::Point sizeOf(const rt::Key& name)
{
    const rt::Value plan = planOf(name);
    const auto region = Textures::getTextureCfg(plan.isRecord() ? rt::Key(plan["textureName"].text()) : name);
    const rt::Point picture = region ? rt::Point{region->width, region->height} : rt::Point{};
    const double scale = UiBaseConfig::standardScale();
    return plan.isRecord() ? sizeOf(plan, picture) : rt::Point{picture.x * scale, picture.y * scale};
}

} // namespace

// --- Pool

rt::Ref<QmImage> QmImage::getQmImage(const rt::Key& name, const rt::Key& module)
{
    const auto image = pool().take(module);
    image->resetImgPlan(name);
    return image;
}

void QmImage::disQmImage(const rt::Ref<QmImage>& image) { pool().giveBack(image, "有东西重复还给缓存，QmImage"); }

rt::Borrowed<QmImage> QmImage::borrow(const rt::Key& name, const rt::Key& module)
{
    return {pool(), getQmImage(name, module)};
}

void QmImage::sclear()
{
    imgPlanStr_ = {};
    QmImageBase::sclear();
}

// --- Plans

void QmImage::resetImgPlan(const rt::Key& name)
{
    static const rt::Key textureNameKey{"textureName"}, info{"info"}, scaleWH{"scaleWH"}, width{"width"},
        height{"height"}, color{"color"};
    const rt::Value plan = planOf(name);
    const bool isPlan = plan.isRecord();
    setTextureName(isPlan ? rt::Key(plan[textureNameKey].text()) : name);
    setRotation(0);
    if (!hasPicture()) return;
    rt::Point size{picture().width(), picture().height()};
    if (isPlan) {
        imgPlanStr_ = name;
        for (const auto& [key, value] : plan.entries()) {
            if (key == color)
                setColor(rt::toUint(value));
            else if (key != textureNameKey && key != info && key != scaleWH && key != width && key != height)
                set(key, valueOf(value));
        }
        if (!plan[width].truthy() && !plan[height].truthy()) return;
        size = sizeOf(plan, size);
    } else {
        const double scale = UiBaseConfig::standardScale();
        size = {size.x * scale, size.y * scale};
    }
    setWidth(size.x);
    setHeight(size.y);
}

double QmImage::WH_Scale() const
{
    const rt::Value given = imgPlanStr_ ? planOf(imgPlanStr_)["scaleWH"] : rt::Value();
    if (given.truthy()) return rt::toNumber(given);
    return hasPicture() ? picture().width() / picture().height() : 1;
}

std::string QmImage::getPlanTexName(const rt::Key& name) { return rt::toText(planOf(name)["textureName"].orElse("")); }

double QmImage::getPlanW(const rt::Key& name) { return sizeOf(name).x; }

double QmImage::getPlanH(const rt::Key& name) { return sizeOf(name).y; }

} // namespace game
