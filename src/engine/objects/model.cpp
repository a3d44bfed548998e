/*
 * Turns content files into trees of objects that stay hidden until they are moved to where they
 * belong. A ModelBuilder works in three passes: Fill creates objects and components from JSON,
 * Bind points Ref members at named descendants, and TellBuilt calls OnBuilt. InstantiateHidden
 * runs them in that order and leaves the result below HiddenPlace; Instantiate then moves and
 * settles it. While a build lasts, the static binding pointer lets name searches ask the builder
 * where a scope ends.
 */
#include "engine/objects/model.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <nlohmann/json.hpp>
#include <unordered_set>

#include "engine/base/content_files.h"
#include "engine/base/json_parse.h"
#include "engine/base/json_place.h"
#include "engine/objects/engine_access.h"

namespace {
// A static inside a function, because COMPONENT objects register during static initialization,
// when a namespace variable here might not exist yet.
std::vector<const ComponentClass*>& KnownClasses() {
  static auto& classes = *new std::vector<const ComponentClass*>;
  return classes;
}

const ComponentClass& ClassNamed(const std::string& name) {
  for (const ComponentClass* known : KnownClasses())
    if (known->name == name) return *known;
  WrongJson("is no component class");
}

struct ModelFile {
  std::string path, text;
  Json json;
};

std::string WholePath(const std::string& file) { return ContentFolder() + "/" + file; }

// Keeps the text beside the JSON, since messages need it later to work out a line. The builder
// holds pointers to these entries, which stay valid because a std::map does not move its elements.
const ModelFile& LoadModelFile(const std::string& file) {
  static auto& loaded = *new std::map<std::string, ModelFile>;
  const auto known = loaded.find(WholePath(file));
  if (known != loaded.end()) return known->second;
  ModelFile model{ContentName(file), ReadContent(file), {}};
  model.json = ParseJson(model.text, model.path);
  return loaded.emplace(WholePath(file), std::move(model)).first->second;
}

// What an object says of itself, besides its components and children.
struct ObjectMembers {
  std::string name, tag;
  Layer layer;
  Vec2 at, scale{1, 1}, step;
  float angle = 0;
  bool shown = true, keep = false;
  int repeat = 1;
  FIELDS(name, tag, layer, at, scale, step, angle, shown, keep, repeat)
};

// "star", or "star#3" for the third of several siblings.
Object* FindNumberedPart(Object& object, const std::string& name) {
  // Without a sign, min cuts npos to the length, so the whole name is used. For "star#3" sign is 4
  // and number counts down from 3 over the stars among the siblings, reaching 0 at the third. A
  // number of 0 matches none.
  const std::size_t sign = std::min(name.find('#'), name.size());
  Object* first = object.FindPart(name.substr(0, sign));
  if (!first || sign == name.size()) return first;
  int number = std::atoi(name.c_str() + sign + 1);
  for (const auto& sibling : EngineAccess::Children(*first->Parent()))
    if (sibling->name == first->name && --number == 0) return sibling.get();
  return nullptr;
}

// Builds one tree. Bindings come last, when all of it is there.
class ModelBuilder {
public:
  void Fill(Object& object, const std::string& file) {
    const ModelFile& model = LoadModelFile(file);
    // Files still being read are in open, so one that uses itself, directly or through others, is
    // caught before it recurses without end.
    if (std::count(open.begin(), open.end(), &model)) throw std::runtime_error(model.path + " contains itself");
    open.push_back(&model);
    ReadingMode mode(Reading::CONTENT);
    try {
      Fill(object, model.json);
    } catch (const JsonError& error) {
      // What is thrown on is no longer a JsonError, so the files further out don't put their own
      // place to it.
      throw std::runtime_error(Located(model.path, model.text, error));
    }
    open.pop_back();
  }

  void Bind() {
    for (const Scope& scope : scopes) {
      try {
        Bind(scope);
      } catch (const std::exception& error) {
        // Binding runs after reading, so only the saved place leads back to a line. The message
        // reads on from the class name: "LWin needs an object named title".
        const std::string line = std::to_string(LineOf(scope.file->text, scope.place));
        throw std::runtime_error(scope.file->path + ":" + line + ": " + scope.componentClass->name + " " +
                                 error.what());
      }
    }
  }

  void TellBuilt() {
    for (Component* component : made) component->OnBuilt();
  }

  bool IsScope(const Object& object) const { return withScope.contains(&object); }

private:
  struct Scope {  // an object whose class binds its own descendants: their names are its own business
    Object* object;
    Component* component;
    const ComponentClass* componentClass;
    const ModelFile* file;
    std::vector<std::string> place;
  };
  std::vector<Scope> scopes;
  std::unordered_set<const Object*> withScope;
  std::vector<Component*> made;
  std::vector<const ModelFile*> open;  // the file that is being read, last, and those that use it

  ObjectMembers Fill(Object& object, const Json& from) {
    if (!from.is_object()) WrongJson("needs { }");
    // The used file goes in first, so that what is given here lies on top. The result of that
    // inner Fill is dropped: repeat and step count only in the entry itself.
    if (const auto use = from.find("use"); use != from.end()) {
      JsonStep step("use");
      std::string file;
      TypeRules<std::string>::Read(*use, file);
      Fill(object, file);
    }
    const ObjectMembers members = FillMembers(object, from);
    for (const auto& [key, value] : from.items()) {
      JsonStep step(key);
      if (IsClassName(key)) FillComponent(object, ClassNamed(key), value);
      if (key == "children") FillChildren(object, value);
      if (key == "parts") FillParts(object, value);
    }
    return members;
  }

  static bool IsClassName(const std::string& name) { return name[0] >= 'A' && name[0] <= 'Z'; }
  static bool IsNoPlainMember(const std::string& name) {
    return IsClassName(name) || name == "use" || name == "children" || name == "parts";
  }

  static ObjectMembers FillMembers(Object& object, const Json& from) {
    // Starts from what the object has now, so members left out here keep the values of the used
    // file. step, keep and repeat start from their defaults.
    ObjectMembers members{.name = object.name, .tag = object.tag, .layer = object.layer};
    members.at = object.position, members.scale = object.scale, members.angle = object.angle;
    members.shown = EngineAccess::IsWanted(object);
    ReadObject(from, &members, VisitAll<ObjectMembers>, IsNoPlainMember);
    object.name = members.name, object.tag = members.tag, object.layer = members.layer;
    object.position = members.at, object.scale = members.scale, object.angle = members.angle;
    EngineAccess::SetWanted(object, members.shown);
    EngineAccess::SetRestScale(object, std::abs(members.scale.y));
    if (members.keep) object.Keep();
    return members;
  }

  void FillComponent(Object& object, const ComponentClass& componentClass, const Json& from) {
    Component* component = nullptr;
    // An exact type match means that the class is already there, as from a used file; that
    // component is then read over instead of added twice.
    for (const auto& known : EngineAccess::Components(object))
      if (const Component* existing = known.get(); existing && typeid(*existing) == *componentClass.type)
        component = known.get();
    const bool isNew = !component;
    if (isNew) made.push_back(component = &componentClass.add(object));
    ReadObject(from, component, componentClass.visit);
    // One that a used file brought is already listed; a second Scope would fill its lists twice,
    // as BindRefs appends.
    if (!isNew || !HasBindings(*component, componentClass)) return;
    // File and place must be taken now, while this file is last in open and the JsonStep objects
    // of the callers are alive.
    scopes.push_back({&object, component, &componentClass, open.back(), CurrentJsonPlace()});
    withScope.insert(&object);
  }

  static bool HasBindings(Component& component, const ComponentClass& componentClass) {
    struct Finder : FieldVisitor {
      bool found = false;
      void One(std::string_view, void*, const FieldType& type) override { found |= type.bind != nullptr; }
    } finder;
    componentClass.visit(&component, finder);
    return finder.found;
  }

  void FillChildren(Object& object, const Json& list) {
    for (std::size_t i = 0, count = JsonCount(list); i < count; ++i) {
      JsonStep step(i);
      const Json& from = JsonItem(list, i);
      int repeat = 1;
      // repeat is known only once the first copy is read, so even 0 makes one. With at -180, step
      // 180 and repeat 3 the copies stand at -180, 0 and 180.
      for (int k = 0; k < repeat; ++k) {
        Object& child = Object::Create("", &object);
        const ObjectMembers members = Fill(child, from);
        repeat = members.repeat;
        child.position += members.step * float(k);
      }
    }
  }

  void FillParts(Object& object, const Json& byName) {
    for (const auto& [name, members] : byName.items()) {
      JsonStep step(name);
      Object* part = FindNumberedPart(object, name);
      if (!part) WrongJson("is no part of " + object.name);
      Fill(*part, members);
    }
  }

  void Bind(const Scope& scope) {
    struct Binder : FieldVisitor {
      Object* object;
      void One(std::string_view name, void* at, const FieldType& type) override {
        if (type.bind) type.bind(*object, name, at);
      }
    } binder;
    binder.object = scope.object;
    scope.componentClass->visit(scope.component, binder);
  }
};
const ModelBuilder* binding = nullptr;  // whose objects are being bound

Object& HiddenPlace() {
  static Ref<Object> place;
  if (!place) {
    place = Object::Create("not yet shown");
    place->Keep();
    place->Hide();
  }
  return *place;
}

void FindNamed(Object& scope, std::string_view name, std::vector<Object*>& found) {
  for (const auto& child : EngineAccess::Children(scope)) {
    if (child->name == name) found.push_back(child.get());
    // A scope can be found itself, but its inside is passed over: a label in a cell with bindings
    // of its own doesn't clash with the label of the screen around it.
    if (!binding || !binding->IsScope(*child)) FindNamed(*child, name, found);
  }
}
}  // namespace

ComponentClass::ComponentClass(const char* name, const std::type_info& type, Component& (*add)(Object&),
                               VisitFunction visit)
    : name(name), type(&type), add(add), visit(visit) {
  for (const ComponentClass* known : KnownClasses())
    if (known->name == name) {
      std::fprintf(stderr, "two component classes are named %s\n", name);
      std::abort();
    }
  KnownClasses().push_back(this);
}

// Gives at least one part, parents before their descendants. One object of that name without the
// wanted part fails the whole call.
std::vector<void*> FindAllBound(Object& scope, std::string_view name, Fits fits, const std::type_info& wanted) {
  std::vector<Object*> named;
  FindNamed(scope, name, named);
  if (named.empty()) throw std::runtime_error("needs an object named " + std::string(name));
  std::vector<void*> parts;
  for (Object* object : named) {
    parts.push_back(fits(*object));
    if (!parts.back()) throw std::runtime_error("needs a " + TypeName(wanted) + " on " + std::string(name));
  }
  return parts;
}

void* FindBound(Object& scope, std::string_view name, Fits fits, const std::type_info& wanted) {
  const std::vector<void*> parts = FindAllBound(scope, name, fits, wanted);
  if (parts.size() > 1) throw std::runtime_error("finds more than one object named " + std::string(name));
  return parts.front();
}

std::map<std::string, Ref<Object>>& MadeAhead() {
  static auto& made = *new std::map<std::string, Ref<Object>>;
  return made;
}

Object& MakeAhead(const std::string& file) {
  Object& made = InstantiateHidden(file);  // first: it may be there already
  MadeAhead()[WholePath(file)] = made;
  return made;
}

// Whole and hidden first, so that no hook sees half a tree.
Object& InstantiateHidden(const std::string& file) {
  // Taking the entry out hands an object made ahead to one caller only. If it was destroyed
  // meanwhile, its Ref is null and a new one is built.
  if (const auto made = MadeAhead().extract(WholePath(file)); made && made.mapped()) return *made.mapped();
  Object& made = Object::Create("", &HiddenPlace());
  ModelBuilder builder;
  // A hook may instantiate another file during this build, so the outer builder is remembered and
  // put back on both ways out.
  const ModelBuilder* outer = std::exchange(binding, &builder);
  try {
    builder.Fill(made, file);
    builder.Bind();
    builder.TellBuilt();
  } catch (...) {
    binding = outer;
    made.Destroy();
    throw;
  }
  binding = outer;
  return made;
}

Object& Object::Instantiate(const std::string& file, Object* parent) {
  Object& made = InstantiateHidden(file);
  // MoveInto refuses a dying parent and destroys the object instead, so it needs no settling here.
  if (made.MoveInto(parent)) made.Settle();
  return made;
}

Object& ModelTemplate(const std::string& file) {
  static auto& templates = *new std::map<std::string, Ref<Object>>;
  Ref<Object>& known = templates[WholePath(file)];
  // A build that throws leaves the Ref null, so the next call tries again.
  if (!known) known = InstantiateHidden(file);
  return *known;
}
