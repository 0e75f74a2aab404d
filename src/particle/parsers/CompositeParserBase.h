// The description of an effect is a tree of sections, and its parsers form the same tree. Only the root deals with the
// engine: it has the time, the open dependencies, the one error and the loaded assets, and the others pass all that on.
#pragma once

#include "runtime/scene/ParserBase.h"

namespace game::particle {

class CompositeParserBase : public rt::scene::ParserBase
{
public:
    // A parser is added before it is given its data: one without a parent is a root, and parses at once.
    void addSubParser(const rt::Ref<CompositeParserBase>& parser);
    CompositeParserBase& root() const { return parent_ ? parent_->root() : const_cast<CompositeParserBase&>(*this); }

    void parseAsync(const rt::Value& data, double frameLimit = 15) override; // a text or bytes are read as JSON
    bool proceedParsing() override; // goes on at the first child that has not finished

    // --- What the files beside the description hold, by url
    using Assets = std::vector<rt::Ref<rt::Object>>;
    void addAssets(const std::string& url, Assets assets) { root().assets_[url] = std::move(assets); }
    const Assets* getAssets(const std::string& url) const;
    void addDependency(const std::string& id, const std::string& url, bool retrieveAsRawData = false);

    // --- Passed on to the root
    bool hasTime() const override;
    void finalizeAsset(const rt::Ref<rt::Object>& asset, const std::string& name = {}) override;
    void dieWithError(const std::string& message = "Unknown parsing error") override;
    bool parsingFailure() const override;
    void setParsingFailure(bool failed) override;
    bool parsingPaused() const override;

    // --- Only the root's count
    void finishParsing() override;
    void pauseAndRetrieveDependencies() override;

    void clear() override;

protected:
    // An rt::Error from either ends the whole parse with its text.
    virtual void read() {}  // first: reads the section and adds its sub-parsers
    virtual void build() {} // last, when they have finished

    bool runChildren();

private:
    bool step();

    CompositeParserBase* parent_ = nullptr; // holds this one
    std::vector<rt::Ref<CompositeParserBase>> children_;
    std::map<std::string, Assets> assets_;
    std::size_t numProcessed_ = 0;
    bool isFirstParsing_ = false;
};

} // namespace game::particle
