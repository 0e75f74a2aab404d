#include "content/make/CodeSums.h"

#include "content/make/Disk.h"
#include "runtime/io/Digest.h"

#include <elf.h>
#include <set>

namespace content {

namespace {

template <class Row>
Row rowAt(const std::string& file, std::size_t offset)
{
    Row row;
    if (file.copy(reinterpret_cast<char*>(&row), sizeof row, offset) != sizeof row)
        throw rt::Error("an object file is cut short");
    return row;
}

std::string objectAt(const std::string& path)
{
    auto file = readFile(path).value_or("");
    if (!file.starts_with(ELFMAG)) throw rt::Error(path + " is no object file");
    return file;
}

} // namespace

CodeSums::CodeSums(const std::vector<std::string>& objectFiles)
{
    for (const auto& path : objectFiles)
        add(path);
}

std::string CodeSums::reachedFrom(const std::vector<std::string>& symbols)
{
    std::set<std::size_t> reached;
    std::vector<std::size_t> open;
    const auto reach = [&](const std::string& symbol) {
        const auto found = definedIn_.find(symbol);
        if (found != definedIn_.end() && reached.insert(found->second).second) open.push_back(found->second);
        return found != definedIn_.end();
    };
    for (const auto& symbol : symbols)
        if (!reach(symbol)) throw rt::Error("no object file defines " + symbol);

    std::string sums;
    while (!open.empty()) {
        auto& object = objects_[open.back()];
        open.pop_back();
        if (object.sum.empty()) object.sum = rt::digest::sha256(rt::bytesOf(objectAt(object.path)));
        sums += object.sum;
        for (const auto& symbol : object.uses)
            reach(symbol); // what no file defines is a library's
    }
    return rt::digest::sha256(rt::bytesOf(sums));
}

void CodeSums::add(const std::string& path)
{
    const auto file = objectAt(path);
    const auto head = rowAt<Elf64_Ehdr>(file, 0);
    const auto section = [&](std::size_t i) { return rowAt<Elf64_Shdr>(file, head.e_shoff + i * sizeof(Elf64_Shdr)); };
    Object object{path, {}, {}};
    for (std::size_t i = 0; i < head.e_shnum; ++i) {
        const auto table = section(i);
        if (table.sh_type != SHT_SYMTAB) continue;
        const auto names = section(table.sh_link).sh_offset;
        for (auto at = table.sh_info * sizeof(Elf64_Sym); at < table.sh_size; at += sizeof(Elf64_Sym)) {
            const auto symbol = rowAt<Elf64_Sym>(file, table.sh_offset + at);
            const char* name = &file.at(names + symbol.st_name);
            if (symbol.st_shndx == SHN_UNDEF)
                object.uses.emplace_back(name);
            else if (ELF64_ST_BIND(symbol.st_info) == STB_GLOBAL) // whoever uses an inline function holds a copy
                definedIn_.emplace(name, objects_.size());
        }
    }
    objects_.push_back(std::move(object));
}

} // namespace content
