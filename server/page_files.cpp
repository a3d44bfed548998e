#include "page_files.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iterator>

#include "engine/base/format.h"

namespace {
// What a browser must know to use a file; others are just bytes.
const std::map<std::string, std::string> kTypes = {{".html", "text/html; charset=utf-8"},
                                                   {".js", "text/javascript; charset=utf-8"},
                                                   {".wasm", "application/wasm"},
                                                   {".json", "application/json"},
                                                   {".txt", "text/plain; charset=utf-8"},
                                                   {".png", "image/png"},
                                                   {".otf", "font/otf"}};

std::string ReadWhole(const std::filesystem::path& file) {
  std::ifstream from(file, std::ios::binary);
  std::string bytes(std::istreambuf_iterator<char>(from), {});
  if (!from) throw std::runtime_error("can't read " + file.string());
  return bytes;
}

// "page-1a2b3c4d.js" never changes: another content has another name.
bool IsNamedByContent(const std::string& path) {
  const std::string stem = std::filesystem::path(path).stem(), digits = stem.substr(stem.rfind('-') + 1);
  return digits.size() == 8 && digits.size() < stem.size() &&
         digits.find_first_not_of("0123456789abcdef") == digits.npos;
}

std::string HeaderOf(MHD_Connection* connection, const char* name) {
  const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
  return value ? value : "";
}

// "gzip, br;q=0" takes gzip and refuses br.
bool Takes(std::string accepted, const std::string& coding) {
  if (coding.empty()) return true;
  std::erase(accepted, ' ');
  for (std::size_t start = 0, end = 0; end != accepted.npos; start = end + 1) {
    end = accepted.find(',', start);
    const std::string one = accepted.substr(start, end == accepted.npos ? end : end - start);
    if (one == coding) return true;
    if (one.starts_with(coding + ";q=")) return std::strtod(one.c_str() + coding.size() + 3, nullptr) > 0;
  }
  return false;
}
}  // namespace

PageFiles::PageFiles(const std::filesystem::path& folder) {
  if (!std::filesystem::exists(folder / "index.html")) throw std::runtime_error("no page lies in " + folder.string());
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    const std::filesystem::path& file = entry.path();
    if (!entry.is_regular_file() || file.extension() == ".br" || file.extension() == ".gz") continue;
    const std::string path = "/" + file.lexically_relative(folder).generic_string();
    for (const auto& [coding, ending] : {std::pair("br", ".br"), {"gzip", ".gz"}, {"", ""}})
      if (const std::string copy = file.string() + ending; std::filesystem::exists(copy))
        Add(path, coding, ReadWhole(copy));
  }
  files["/server.json"].clear();  // any other host says there that it has no game server
  Add("/server.json", "", R"({"isHere": true})");
}

void PageFiles::Add(const std::string& path, const std::string& coding, std::string bytes) {
  Copy& copy = files[path].emplace_back(coding, std::move(bytes));
  copy.tag = Format("\"{0}\"", std::hash<std::string>()(copy.bytes));
  const auto type = kTypes.find(std::filesystem::path(path).extension());
  copy.response.reset(MHD_create_response_from_buffer(copy.bytes.size(), copy.bytes.data(), MHD_RESPMEM_PERSISTENT));
  if (!copy.response) throw std::bad_alloc();
  const auto add = [&](const char* name, const std::string& value) {
    if (!value.empty()) MHD_add_response_header(copy.response.get(), name, value.c_str());
  };
  add("Content-Type", type == kTypes.end() ? "application/octet-stream" : type->second);
  add("X-Content-Type-Options", "nosniff");
  add("Content-Encoding", coding);
  add("Vary", "Accept-Encoding");
  // Others are kept, but asked for each time whether they are still so.
  add("Cache-Control", IsNamedByContent(path) ? "max-age=31536000, immutable" : "no-cache");
  add("ETag", copy.tag);
}

const std::list<PageFiles::Copy>* PageFiles::Find(const std::string& path) const {
  const auto found = files.find(path == "/" ? "/index.html" : path);
  return found == files.end() ? nullptr : &found->second;
}

MHD_Result PageFiles::Send(MHD_Connection* connection, const std::string& path) const {
  const std::string accepted = HeaderOf(connection, "Accept-Encoding"), known = HeaderOf(connection, "If-None-Match");
  const Copy& copy = *std::ranges::find_if(*Find(path), [&](const Copy& one) { return Takes(accepted, one.coding); });
  const bool isKnown = known.find(copy.tag) != known.npos;  // then only the head goes out
  return MHD_queue_response(connection, isKnown ? MHD_HTTP_NOT_MODIFIED : MHD_HTTP_OK, copy.response.get());
}
