#include "utils/view/View.h"

#include "runtime/app/App.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/Quad.h"
#include "utils/ApplicationState.h"
#include "utils/Log.h"

namespace game {

namespace {

constexpr auto NAME = "View";
constexpr int MAX_TRY_TIME = 4;

struct Layer
{
    std::string_view key;
    rt::Ref<rt::Layer2D> flat;     // either this
    rt::Ref<rt::scene::View> deep; // or that
    bool isDrawn = true;

    bool hidesAllBehind() const
    {
        if (!isDrawn) return false;
        if (flat) return flat->hidesAllBehind();
        const auto& gpu = rt::GpuStage::instance();
        const bool isWhole = deep->x <= 0 && deep->y <= 0 && deep->x + deep->width() >= gpu.width() &&
                             deep->y + deep->height() >= gpu.height();
        return deep->visible && !rt::scene::View::skipDrawing && !deep->layeredView && deep->backgroundAlpha >= 1 &&
               isWhole;
    }
    void render() const
    {
        if (flat)
            flat->render();
        else
            deep->render();
    }
    void setVisible(bool isVisible) const
    {
        if (flat)
            flat->root()->setVisible(isVisible);
        else
            deep->visible = isVisible;
    }
};

class Layers : public rt::Counted
{
public:
    static Layers& instance() { return rt::singleton<Layers>(); }

    void start(const rt::Handler<void(bool)>& answer, int width, int height, std::span<const LayerRow> rows)
    {
        if (!answer || rows.empty() || !rows_.empty()) return;
        rows_.assign(rows.begin(), rows.end());
        answer_ = answer;
        ApplicationState::addHandler(rt::handler(this, &Layers::onState));
        gpu_.addEventListener(rt::GpuStage::created, rt::handler(this, &Layers::onCreated));
        gpu_.addEventListener(rt::GpuStage::failed, rt::handler(this, &Layers::onFailed));
        gpu_.addEventListener(rt::GpuStage::disposed, rt::handler(this, &Layers::tell));
        gpu_.addEventListener(rt::GpuStage::recreated, rt::handler(this, &Layers::onRecreated));
        gpu_.antiAlias = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP ? 2 : 1;
        gpu_.setSize(width, height);
        request();
    }

    Layer* find(std::string_view key)
    {
        const auto layer = std::ranges::find(layers_, key, &Layer::key);
        return layer == layers_.end() ? nullptr : &*layer;
    }

    void setVisible(bool isVisible)
    {
        isHidden = !isVisible;
        ApplicationState::stopsRendering = isHidden;
        for (const Layer& layer : layers_)
            if (layer.isDrawn) layer.setVisible(isVisible);
    }

    bool isReady = false, isHidden = false;
    rt::Subscribers<bool> listeners{NAME};

private:
    // --- The GPU's answer
    void request()
    {
        isRequested_ = true;
        gpu_.requestContext();
    }

    void onCreated()
    {
        isRequested_ = false;
        if (!layers_.empty()) return;
        isReady = true;
        for (const LayerRow& row : rows_)
            if (!row.key.empty() && !find(row.key)) layers_.push_back(make(row));
    }

    // In the background nothing is lost by waiting for the player to come back.
    void onFailed()
    {
        isRequested_ = false;
        if (ApplicationState::state() != ApplicationState::DEACTIVATE) retry();
    }
    void onState(const rt::Key& state)
    {
        if (state == ApplicationState::STARTACTIVATE && !isRequested_ && !gpu_.hasContext()) retry();
    }

    void retry()
    {
        if (tries_++ <= MAX_TRY_TIME) return request();
        rt::guarded(NAME, [&] { std::exchange(answer_, {})(false); });
        Log::pushLogToNet("创建Context3D超过最大尝试次数4，创建失败");
        rt::App::instance().exit(1);
    }

    // --- The layers
    Layer make(const LayerRow& row)
    {
        Layer layer{.key = row.key, .flat = {}, .deep = {}};
        if (row.is3D)
            layer.deep = makeDeep(row);
        else
            layer.flat = makeFlat(row);
        return layer;
    }

    rt::Ref<rt::Layer2D> makeFlat(const LayerRow& row)
    {
        const auto root = rt::make<rt::Sprite>();
        if (row.backColor) {
            const auto back = rt::make<rt::Quad>(gpu_.width(), gpu_.height(), row.backColor & 0xFFFFFF);
            back->setAlpha((row.backColor >> 24) / 255.0);
            root->addChild(back);
        }
        const auto layer = rt::make<rt::Layer2D>(root, gpu_);
        ++missingRoots_;
        layer->addEventListener(rt::Layer2D::rootCreated, rt::handler(this, &Layers::onRoot));
        layer->start();
        return layer;
    }

    rt::Ref<rt::scene::View> makeDeep(const LayerRow& row) const
    {
        const auto view = rt::make<rt::scene::View>();
        view->setWidth(gpu_.width());
        view->setHeight(gpu_.height());
        view->layeredView = row.layeredView;
        view->camera()->lens()->setFar(row.far);
        view->camera()->setPosition({row.x, row.y, row.z});
        return view;
    }

    void onRoot()
    {
        if (--missingRoots_ > 0) return;
        gpu_.addEventListener(rt::GpuStage::frame, rt::handler(this, &Layers::draw));
        std::exchange(answer_, {})(true);
    }

    void draw()
    {
        if (ApplicationState::stopsRendering) return;
        auto first = layers_.end();
        while (first != layers_.begin() && !(--first)->hidesAllBehind()) {
        }
        for (const Layer& layer : std::span(first, layers_.end()))
            if (layer.isDrawn) layer.render();
    }

    // --- What the GPU held
    void tell()
    {
        isReady = rt::GpuStage::isLive();
        listeners.call(isReady);
    }

    // Each return is told as a loss first, for whoever came to listen in between.
    void onRecreated()
    {
        isReady = false;
        listeners.call(false);
        tell();
    }

    rt::GpuStage& gpu_ = rt::GpuStage::instance();
    std::vector<LayerRow> rows_;
    std::vector<Layer> layers_;
    rt::Handler<void(bool)> answer_;
    int tries_ = 0, missingRoots_ = 0;
    bool isRequested_ = false;
};

} // namespace

void View::init(const rt::Handler<void(bool)>& answer, int width, int height, std::span<const LayerRow> layers)
{
    Layers::instance().start(answer, width, height, layers);
}

rt::Ref<rt::Sprite> View::getContainByKey(std::string_view key)
{
    const Layer* layer = Layers::instance().find(key);
    return layer && layer->flat ? layer->flat->root() : nullptr;
}

rt::Ref<rt::scene::View> View::getRenderByKey(std::string_view key)
{
    const Layer* layer = Layers::instance().find(key);
    return layer ? layer->deep : nullptr;
}

void View::setRenderState(std::string_view key, bool isDrawn)
{
    if (Layer* layer = Layers::instance().find(key)) layer->isDrawn = isDrawn;
}

bool View::getRenderState(std::string_view key)
{
    const Layer* layer = Layers::instance().find(key);
    return layer && layer->isDrawn;
}

void View::hideUI()
{
    if (!Layers::instance().isHidden) Layers::instance().setVisible(false);
}

void View::showUI() { Layers::instance().setVisible(true); }

bool View::context3DReady() { return Layers::instance().isReady; }

void View::addContext3DStateChangeHandler(const Listener& listener) { Layers::instance().listeners.add(listener); }

void View::dltContext3DStateChangeHandler(const Listener& listener) { Layers::instance().listeners.remove(listener); }

} // namespace game
