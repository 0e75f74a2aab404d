/*
 * Drives a parser from its data to its last event. parseAsync runs step() once or hands it to
 * FrameStep for each frame, and step() calls proceedParsing until that returns true, then
 * finishParsing. On the way, finalizeAsset sends out the assets as events. finishParsing and
 * dieWithError both stop the steps and drop the data before they dispatch, and their flags turn
 * later calls away.
 */
#include "runtime/scene/ParserBase.h"

#include "runtime/scene/Container.h"
#include "runtime/scene/FrameStep.h"
#include "runtime/scene/Mesh.h"
#include "runtime/scene/SpriteSheet.h"

#include <chrono>

namespace rt::scene {

namespace {

double clockMs()
{
    // A steady clock does not jump when the system time is changed; only differences of it are
    // used.
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

struct AssetKind
{
    const ClassInfo& base;
    const char* name;
};

std::string typeOf(const Object& asset)
{
    // The first match wins, so the order counts: an asset that fits several rows gets the name of
    // the earliest. One that fits none is still delivered, with an empty type.
    static const AssetKind kinds[] = {{Mesh::classInfo(), "mesh"},
                                      {Container::classInfo(), "container"},
                                      {Texture::classInfo(), "texture"},
                                      {Geometry::classInfo(), "geometry"},
                                      {Skeleton::classInfo(), "skeleton"},
                                      {SkeletonClip::classInfo(), "animationNode"},
                                      {SpriteSheet::classInfo(), "spriteSheet"}};
    for (const auto& [base, name] : kinds)
        if (asset.info().isA(base)) return name;
    return {};
}

} // namespace

ResourceDependency::ResourceDependency(std::string id, std::string url, Value data, ParserBase* parent,
                                       bool retrieveAsRawData)
    : id(std::move(id)),
      url(std::move(url)),
      data(std::move(data)),
      retrieveAsRawData(retrieveAsRawData),
      parent_(parent)
{}

void ResourceDependency::resolve()
{
    // The flag is set before the parser is told, so a second call, even from within
    // resolveDependency, does nothing.
    if (std::exchange(resolved_, true)) return;
    if (const auto parser = parent()) parser->resolveDependency(*this);
}

const Key ParserBase::assetComplete{"assetComplete"};
const Key ParserBase::parseComplete{"parseComplete"};
const Key ParserBase::parseError{"parseError"};

const ClassInfo& ParserBase::classInfo()
{
    static const auto info = describe<ParserBase>("ParserBase");
    return info;
}

void ParserBase::parseAsync(const Value& data, double budgetMs)
{
    const Ref<ParserBase> self(this); // may be released in one of its own events
    // Ends the frame steps of an earlier run, which would otherwise go on with the new data.
    // Dependencies stay from run to run; clear() drops them.
    stopSteps();
    data_ = data;
    budget_ = budgetMs;
    finished_ = failed_ = paused_ = false;
    if (budgetMs <= 0) return step();
    stepping_ = true;
    FrameStep::instance().add(handler(this, &ParserBase::step));
}

void ParserBase::step()
{
    stepBegan_ = clockMs();
    if (proceedParsing()) finishParsing();
}

// With a budget of 15 this holds until 15 ms have passed since the step began; with 0 there is no
// limit.
bool ParserBase::hasTime() const { return budget_ <= 0 || clockMs() - stepBegan_ < budget_; }

void ParserBase::stopSteps()
{
    if (std::exchange(stepping_, false)) FrameStep::instance().remove(handler(this, &ParserBase::step));
}

// Those that came with their assets only wait to be told. Any other would leave a hole.
bool ParserBase::settleDependencies()
{
    // Goes by index and reads the size anew, because resolve() calls into the parser, which may
    // add dependencies and so move the vector's contents.
    for (std::size_t i = 0; i < dependencies_.size(); ++i) {
        const auto dependency = dependencies_[i];
        if (!dependency->isResolved() && !dependency->assets.empty()) dependency->resolve();
        if (dependency->isResolved()) continue;
        if (const auto parser = dependency->parent()) parser->resolveDependencyFailure(*dependency);
        dieWithError("resolveDependencyFailure");
        return false;
    }
    // The parser may have failed while it was being told of a dependency.
    return !failed_;
}

void ParserBase::finalizeAsset(const Ref<Object>& asset, const std::string& name)
{
    if (!asset || failed_ || finished_) return;
    const auto type = typeOf(*asset);
    // A container waits for its dependencies; if they cannot be settled, the parser has died and
    // the asset is dropped.
    if (type == "container" && !settleDependencies()) return;
    if (!name.empty()) asset->set("name", name);
    AssetEvent event(assetComplete, asset, type);
    dispatchEvent(event);
}

void ParserBase::finishParsing()
{
    if (failed_ || finished_ || !settleDependencies()) return;
    const Ref<ParserBase> self(this);
    finished_ = true;
    stopSteps();
    data_ = {};
    dispatchEvent(parseComplete);
}

void ParserBase::dieWithError(const std::string& message)
{
    if (failed_ || finished_) return;
    const Ref<ParserBase> self(this);
    // Set before the event, so a listener that calls back into the parser cannot cause a second
    // error.
    failed_ = true;
    stopSteps();
    data_ = {};
    dispatchEvent(parseError, message);
}

void ParserBase::pauseAndRetrieveDependencies()
{
    paused_ = true;
    // After a failure the pause stays on until clear() or a new parseAsync.
    if (settleDependencies()) paused_ = false;
}

void ParserBase::clear()
{
    stopSteps();
    removeEventListeners();
    data_ = {};
    dependencies_.clear();
    budget_ = 0;
    finished_ = failed_ = paused_ = false;
}

void ParserBase::dispose()
{
    // The qualified call runs this version even when a derived class overrides clear().
    ParserBase::clear();
    endLife();
}

} // namespace rt::scene
