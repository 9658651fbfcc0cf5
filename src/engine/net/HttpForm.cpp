/*
 * Finds reply headers by name in any letter case and collects the fields of a form, where a file
 * name is what makes a field a file.
 */
#include "engine/net/Http.h"

#include <algorithm>
#include <strings.h>

namespace Engine {

std::string HttpReply::Header(std::string_view name) const {
    // The sizes must be equal too, or "Content" would match "Content-Type". The first match wins.
    for (const auto& [key, value] : Headers)
        if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
    return {};
}

HttpForm& HttpForm::Add(std::string name, std::string value) {
    m_Fields.push_back({std::move(name), std::move(value), {}, {}});
    return *this;
}

HttpForm& HttpForm::AddFile(std::string name, std::string fileName, std::string bytes, std::string contentType) {
    m_Fields.push_back({std::move(name), std::move(bytes), std::move(fileName), std::move(contentType)});
    return *this;
}

bool HttpForm::HasFiles() const {
    return std::any_of(m_Fields.begin(), m_Fields.end(), [](const Field& field) { return !field.FileName.empty(); });
}

} // namespace Engine
