// The base of everything that reads a file into parts of a scene, at once or a step each frame.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace rt::scene {

class ParserBase;

// Something that a parser found missing. Nobody fetches it: whoever has the assets puts them in and resolves it.
class ResourceDependency : public Counted
{
public:
    ResourceDependency(std::string id, std::string url, Value data, ParserBase* parent, bool retrieveAsRawData = false);

    std::string id, url;
    Value data;
    bool retrieveAsRawData;
    std::vector<Ref<Object>> assets;

    virtual void resolve(); // tells the parser that asked
    bool isResolved() const { return resolved_; }
    Ref<ParserBase> parent() const { return parent_.lock(); }

private:
    Weak<ParserBase> parent_;
    bool resolved_ = false;
};

struct AssetEvent : Event
{
    AssetEvent(Key type, const Ref<Object>& asset, std::string assetType)
        : Event(std::move(type), asset),
          asset(asset),
          assetType(std::move(assetType))
    {}
    Ref<Object> asset;
    std::string assetType; // "container", "texture", "geometry", "mesh", "skeleton", "animationNode", "spriteSheet"
};

class ParserBase : public Object, public EventDispatcher
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    static const Key assetComplete; // AssetEvent
    static const Key parseComplete;
    static const Key parseError; // data: the message; once, and nothing comes after it

    // With a budget of 0 ms one step is made inside the call, else one each frame until a step says that it is done.
    virtual void parseAsync(const Value& data, double budgetMs = 15);
    virtual bool proceedParsing() = 0; // one step: true when all is done
    virtual bool hasTime() const;      // whether the budget of this step is not used up

    virtual void finalizeAsset(const Ref<Object>& asset, const std::string& name = {});
    virtual void finishParsing();
    virtual void dieWithError(const std::string& message = "Unknown parsing error");
    virtual bool parsingFailure() const { return failed_; }
    virtual void setParsingFailure(bool failed) { failed_ = failed; }
    virtual bool parsingPaused() const { return paused_; }

    // A container is not delivered and nothing finishes while one of them is open.
    const std::vector<Ref<ResourceDependency>>& dependencies() const { return dependencies_; }
    void addDependency(const Ref<ResourceDependency>& dependency) { dependencies_.push_back(dependency); }
    virtual void pauseAndRetrieveDependencies();
    virtual void resolveDependency(ResourceDependency&) {}
    virtual void resolveDependencyFailure(ResourceDependency&) {}

    virtual void clear(); // as new, to be used again
    virtual void dispose();

protected:
    Value data_;

private:
    void step();
    void stopSteps();
    bool settleDependencies();

    std::vector<Ref<ResourceDependency>> dependencies_;
    double budget_ = 0, stepBegan_ = 0;
    bool stepping_ = false, finished_ = false, failed_ = false, paused_ = false;
};

} // namespace rt::scene
