// A section of an effect's description is a record {id, data}. The id chooses a row in the table of its slot, and the
// row's function makes something of the data:
//
//     {"ParticleVelocityNodeSubParser", [](Section& s) { ... s.section(ALL_THREED_VALUES, s.need("velocity")) ... }}
#pragma once

#include "particle/parsers/CompositeParserBase.h"
#include "runtime/value/Convert.h"

namespace game::particle {

class Section;

template <class Product>
struct SectionKind
{
    const char* identifier;
    Product (*make)(Section& section);
};
template <class Product>
using SectionKinds = std::span<const SectionKind<Product>>;

template <class Product>
const SectionKind<Product>* getMatchedClass(const rt::Value& id, SectionKinds<Product> kinds)
{
    const auto found = std::ranges::find_if(kinds, [&](auto& kind) { return rt::looseEquals(id, kind.identifier); });
    return found == kinds.end() ? nullptr : &*found;
}

class Section : public CompositeParserBase
{
public:
    rt::Key propName; // under which each particle keeps the value of this section

    // --- Its data
    const rt::Value& data() const { return data_; }
    rt::Value operator[](const char* key) const { return data_[key]; }
    rt::Value need(const char* key) const { return need(data_, key); }
    static rt::Value need(const rt::Value& record, const char* key); // throws when it is missing
    double number(const char* key) const;                            // the same, and when it is no number
    double number(const char* key, double otherwise) const { return data_[key].isNothing() ? otherwise : number(key); }
    bool flag(const char* key) const { return data_[key].truthy(); }

    // --- What a section inside it makes: one of a fixed kind, whatever its id, or the one that its id names
    template <class Product>
    Product section(const SectionKind<Product>& kind, const rt::Value& entry, const rt::Key& name = {});
    template <class Product>
    Product section(SectionKinds<Product> kinds, const rt::Value& entry, const rt::Key& name = {},
                    const char* unknown = "Unknown value")
    {
        const auto* kind = getMatchedClass(entry["id"], kinds);
        if (!kind) throw rt::Error(unknown);
        return section(*kind, entry, name);
    }

    // The first of its kind in a file of the effect. None when there is no such file, which fails the parse at its end.
    template <class Asset>
    rt::Ref<Asset> asset(const std::string& url)
    {
        const auto* assets = findAssets(url);
        if (!assets) return {};
        for (const auto& each : *assets)
            if (const auto found = rt::refCast<Asset>(each)) return found;
        throw rt::Error("resolveDependencyFailure");
    }

private:
    const Assets* findAssets(const std::string& url);
};

template <class Product>
class SubParser final : public Section
{
public:
    explicit SubParser(const SectionKind<Product>& kind) : kind_(kind) {}
    Product product{};

private:
    void read() override { product = kind_.make(*this); }
    SectionKind<Product> kind_;
};

// No section takes long, so those inside another are parsed on the spot.
template <class Product>
Product Section::section(const SectionKind<Product>& kind, const rt::Value& entry, const rt::Key& name)
{
    const auto parser = rt::make<SubParser<Product>>(kind);
    parser->propName = name;
    addSubParser(parser);
    parser->parseAsync(entry["data"]);
    if (!runChildren()) throw rt::Error("Unknown parsing error");
    return std::move(parser->product);
}

} // namespace game::particle
