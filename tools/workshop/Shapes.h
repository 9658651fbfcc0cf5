#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace pugi {
class xml_document;
class xml_node;
} // namespace pugi

namespace Workshop {

constexpr const char* Outline = "#161b26"; // {line}: the dark of all outlines

using Values = std::map<std::string, std::string, std::less<>>;

// Drawings as SVG elements, read from the .xml files of some folders:
//
//     <shape name="hat/miner" color="#e0a63a">          further attributes are values unless the user gives others
//       <path fill="{color}" d="…"/>                    {color-} is darker, {color+} lighter
//       <path tone="shade" d="…"/>                      no outline, darkens what is below; "light" lightens
//       <use shape="lamp" at="-16,-106" scale="1" turn="0" color="{color+}"/>
//     </shape>
class Shapes {
public:
    explicit Shapes(const std::vector<std::filesystem::path>& folders);
    ~Shapes();

    bool Has(std::string_view shape) const { return m_Shapes.contains(shape); }
    std::string Draw(std::string_view shape, const Values& values = {}) const; // SVG elements

    // The <sprite name size border …> elements of the files; <each name="a b" color="#111 #222"> repeats what it holds.
    struct Sprite {
        std::string Name, Elements, File;
        Workshop::Values Values;
    };
    std::vector<Sprite> Sprites() const;

private:
    struct File {
        std::filesystem::path Path;
        std::unique_ptr<pugi::xml_document> Document;
    };
    struct Shape {
        const File* From = nullptr;
        std::unique_ptr<pugi::xml_node> Node;
    };
    std::vector<std::unique_ptr<File>> m_Files;
    std::map<std::string, Shape, std::less<>> m_Shapes;

    void CollectSprites(const File& file, pugi::xml_node node, const Values& values,
                        std::vector<Sprite>& sprites) const;
    void DrawChildren(const File& file, pugi::xml_node node, const Values& values, std::string& svg) const;
    void DrawElement(const File& file, pugi::xml_node node, const Values& values, std::string& svg) const;
};

// "#rrggbb" towards black (below 1) or white (above 1).
std::string Tint(const std::string& color, float brightness);

std::vector<std::string> Words(std::string_view text); // split at spaces
std::vector<float> Numbers(std::string_view text);     // split at spaces and commas

} // namespace Workshop
