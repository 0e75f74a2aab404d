/*
 * Runs a tree of parsers behind the one that the engine drives. A parser first reads its section,
 * which may add children, then runs these in the order they were added, and builds when the last
 * has finished. A stop leaves the count of finished children where it is, and the next call goes
 * on from there. Errors rise as exceptions to the root, and loaded files lie in the root's map, so
 * a section deep in the tree finds what another one fetched.
 */
#include "particle/parsers/CompositeParserBase.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Json.h"
#include "utils/Log.h"

namespace game::particle {

namespace {

// A url is fetched once for a whole tree: a later request arrives with the assets of the first.
class SingleResourceDependency final : public rt::scene::ResourceDependency
{
public:
    SingleResourceDependency(const std::string& id, const std::string& url, CompositeParserBase& parser, bool isRaw)
        : ResourceDependency(id, url, {}, &parser, isRaw)
    {
        // With the url already in the root's map, the dependency starts out as loaded: it takes
        // over the stored list, and its raw data is just true.
        const auto* loaded = parser.getAssets(url);
        if (!loaded) return;
        Log::print("SingleResourceDependency", "shared resource");
        hasLoaded_ = retrieveAsRawData = true;
        data = true;
        assets = *loaded;
    }

    void resolve() override
    {
        const auto parser = rt::refCast<CompositeParserBase>(parent());
        // Assets that came from the map are not written back to it.
        if (parser && !isResolved() && !hasLoaded_) parser->addAssets(url, assets);
        ResourceDependency::resolve();
    }

private:
    bool hasLoaded_ = false;
};

rt::Value asTree(const rt::Value& data)
{
    // A value that is neither bytes nor text counts as a parsed tree and passes through, as the
    // sections inside a description do.
    if (const auto bytes = data.as<rt::ByteBuffer>()) return rt::json::parse(rt::textIn(bytes->view()));
    return data.isText() ? rt::json::parse(data.text()) : data;
}

} // namespace

void CompositeParserBase::addSubParser(const rt::Ref<CompositeParserBase>& parser)
{
    children_.push_back(parser);
    parser->parent_ = this;
}

void CompositeParserBase::parseAsync(const rt::Value& data, double frameLimit)
{
    numProcessed_ = 0;
    isFirstParsing_ = true;
    if (parent_)
        data_ = data;
    else
        ParserBase::parseAsync(data, frameLimit);
}

bool CompositeParserBase::proceedParsing()
{
    // A child lets an rt::Error through, so it leaves the whole chain of steps and becomes the one
    // failure at the root.
    if (parent_) return step();
    try {
        return step();
    } catch (const rt::Error& error) {
        dieWithError(error.text());
        return false;
    }
}

bool CompositeParserBase::step()
{
    // The flag falls before read() runs, so a call after a stop does not read again and add the
    // children twice.
    if (std::exchange(isFirstParsing_, false)) {
        data_ = asTree(data_);
        read();
    }
    if (!runChildren()) return false;
    build();
    data_ = {};
    return !parsingFailure();
}

bool CompositeParserBase::runChildren()
{
    // The count moves on after a child has finished, so an unfinished one is asked again by the
    // next call.
    for (; numProcessed_ < children_.size() && !parsingFailure(); ++numProcessed_)
        if (!children_[numProcessed_]->proceedParsing()) return false;
    return !parsingFailure();
}

// --- Assets

const CompositeParserBase::Assets* CompositeParserBase::getAssets(const std::string& url) const
{
    // The pointer leads into the root's map and holds until clear(). A url that is not there gives
    // null, which differs from an empty list.
    const auto& all = root().assets_;
    const auto found = all.find(url);
    return found == all.end() ? nullptr : &found->second;
}

void CompositeParserBase::addDependency(const std::string& id, const std::string& url, bool retrieveAsRawData)
{
    root().ParserBase::addDependency(rt::make<SingleResourceDependency>(id, url, *this, retrieveAsRawData));
}

// --- The root

bool CompositeParserBase::hasTime() const { return root().ParserBase::hasTime(); }

void CompositeParserBase::finalizeAsset(const rt::Ref<rt::Object>& asset, const std::string& name)
{
    // The qualified name matters here and below: a virtual call on the root would come back to
    // this method without end.
    root().ParserBase::finalizeAsset(asset, name);
}

void CompositeParserBase::dieWithError(const std::string& message) { root().ParserBase::dieWithError(message); }

bool CompositeParserBase::parsingFailure() const { return root().ParserBase::parsingFailure(); }

void CompositeParserBase::setParsingFailure(bool failed) { root().ParserBase::setParsingFailure(failed); }

bool CompositeParserBase::parsingPaused() const { return root().ParserBase::parsingPaused(); }

void CompositeParserBase::finishParsing()
{
    if (!parent_) ParserBase::finishParsing();
}

void CompositeParserBase::pauseAndRetrieveDependencies()
{
    if (!parent_) ParserBase::pauseAndRetrieveDependencies();
}

// Assets are shared with what was built from them, and go with their last holder.
void CompositeParserBase::clear()
{
    // A child can outlive this parser through another reference, and must not keep a pointer to a
    // parent that is gone.
    for (const auto& child : std::exchange(children_, {}))
        child->parent_ = nullptr;
    assets_.clear();
    numProcessed_ = 0;
    isFirstParsing_ = false;
    ParserBase::clear();
}

} // namespace game::particle
