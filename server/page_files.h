// The game's page for browsers, which game_server offers beside its requests: the files that lay in a folder at its
// start. What comes there later isn't offered, so no name leads out of the folder, and no visitor gets two versions.
// A file is sent packed, as its neighbour .br or .gz has it, to browsers that take that.
#pragma once
#include <microhttpd.h>

#include <filesystem>
#include <list>
#include <map>
#include <memory>
#include <string>

class PageFiles {
public:
  explicit PageFiles(const std::filesystem::path& folder);
  bool Has(const std::string& path) const { return Find(path); }  // "/page.js"; "/" is the page itself
  MHD_Result Send(MHD_Connection* connection, const std::string& path) const;

private:
  struct End {
    void operator()(MHD_Response* response) const { MHD_destroy_response(response); }
  };
  struct Copy {
    std::string coding, bytes, tag;  // coding: "br"; "" is the file as it is
    std::unique_ptr<MHD_Response, End> response;
  };
  const std::list<Copy>* Find(const std::string& path) const;
  void Add(const std::string& path, const std::string& coding, std::string bytes);

  std::map<std::string, std::list<Copy>> files;  // the best copy first
};
