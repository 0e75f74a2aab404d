// The peer of our parser, by itself: new compilers refuse a function in its header that nobody calls.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

void parseWithRapidJson(const std::string& text)
{
    rapidjson::Document document;
    document.Parse<rapidjson::kParseValidateEncodingFlag>(text.data(), text.size());
    benchmark::DoNotOptimize(document);
}
