/*
 * Turns a Frame into OpenGL ES calls: each canvas, the window's included, is drawn into a texture
 * of its own, and canvas 0 is then copied to the window. Draw plans first: every canvas adds its
 * corners to one shared list and is compared with its last drawing, and only a changed one leaves
 * a Job. Then the corners go to the graphics card together, the jobs are painted in planned order,
 * and sheets that the frame did not name are freed. Drawing numbers pass changes on: a redrawn
 * sheet or tile map alters the recipe of whatever reads it. The OpenGL context must be current
 * throughout.
 */
#include "platform/Painter.h"
#include "platform/Log.h"
#include "platform/PainterPlan.h"
#include "platform/Shaders.h"
#include <GLES3/gl3.h>
#include <SDL.h>
#include <algorithm>
#include <cstring>
#include <map>
#include <utility>

using Corner = QuadWriter::Corner;
using Plan = FramePlanner::Plan;
using Step = FramePlanner::Step;

namespace {

// A canvas as it is on the graphics card, and what it was made from.
struct Sheet {
    Painter::Canvas canvas;
    unsigned texture = 0, frame = 0;
    // 0 means not drawn yet, which makes PlanCanvas draw it whatever the comparison says.
    unsigned drawing = 0;                       // another number each time it is drawn
    std::vector<Corner> corners;
    std::string recipe;                         // all else that went into it
    // Set while a frame is handled, and cleared by ForgetUnmentioned for the next one.
    bool isMentioned = false;
};

// The cells of a tile layer as a texture, for views that see thousands of them.
struct TileMap {
    unsigned texture = 0;
    int width = 0, height = 0;
    std::vector<std::uint16_t> cells;
    std::vector<Atlas::Region> tiles;           // the even ones; white stands for the others
    // The atlas's count of changes when the texture was filled. Another count may mean other
    // places for the pictures, so the cells are sent again.
    unsigned atlasChanges = 0;
    unsigned drawing = 0;
};

// One canvas to be painted in this frame. The sheet is borrowed from Tools::sheets, so no sheet
// may be erased before the jobs are painted.
struct Job {
    Plan plan;
    const Sheet* sheet;
};

// A linked shader with the uniforms it reported, kept so that Compose need not ask for them again
// at each drawing.
struct CompositionProgram {
    struct Parameter { std::string name; GLenum type; GLint place; };
    unsigned number = 0;
    std::vector<Parameter> parameters;
};

} // namespace

struct Painter::Tools {
    Window& window;
    Atlas atlas;
    // Holds on to the atlas, which must therefore be declared before it.
    FramePlanner planner{atlas};
    // Indexed by Shaders::Sampling.
    unsigned quadPrograms[3]{};
    std::map<std::string, CompositionProgram> compositionPrograms;
    unsigned corners = 0, cornerArray = 0, order = 0, emptyArray = 0, emptyTexture = 0;
    // How many quads the index buffer has triangles for. It only grows.
    std::size_t quadsInOrder = 0;
    // A std::map keeps its elements where they are when others are added, and jobs rely on that
    // for their pointers.
    std::map<int, Sheet> sheets;                // by the number of their canvas
    std::vector<TileMap> maps;                  // by the number of their tile layer
    // The last drawing number given out. Sheets and tile maps share the count, so no two drawings
    // have the same number, and 0 stays free for "none".
    unsigned drawings = 0;

    // The caller's frame, borrowed for the length of one Draw.
    const Frame* frame = nullptr;
    // Corners of all canvases to be painted in this frame, one canvas after the other; a plan's
    // firstCorner counts from its beginning.
    std::vector<Corner> written;
    std::vector<Job> jobs;
    Effort effort;

    explicit Tools(Window& window);
    ~Tools();

    void PlanCanvas(Canvas canvas);
    Sheet& SheetOf(Canvas canvas);
    std::string RecipeFor(const Plan& plan);
    const TileMap& MapOf(int tileLayer);
    void SendCorners();
    void Paint(const Job& job);
    void PaintQuads(const Step& step, std::size_t firstCorner);
    void Compose(const Composition& composition);
    const CompositionProgram& ProgramFor(const std::string& shader);
    void ForgetUnmentioned();
    void ShowInWindow();
};

Painter::Painter(Window& window) : tools_(std::make_unique<Tools>(window)) {}
// Defined here because unique_ptr can delete Tools only where the struct is complete.
Painter::~Painter() = default;
Atlas& Painter::Pictures() { return tools_->atlas; }
Painter::Effort Painter::LastEffort() const { return tools_->effort; }

void Painter::Draw(const Frame& frame) {
    Tools& t = *tools_;
    const Vec2 size = t.window.Size();
    // Sheets, frame pointer and effort stay as they were, so Capture and LastEffort still answer
    // for the last frame that was drawn.
    if (size.x < 1 || size.y < 1) return;       // minimised
    t.frame = &frame;
    t.effort = {};
    t.written.clear();
    t.jobs.clear();

    t.planner.Take(frame);
    for (Canvas canvas : t.planner.Canvases()) t.PlanCanvas(canvas);
    // The window comes last, so that its recipe sees the new drawing numbers of the canvases it
    // reads.
    t.PlanCanvas({0, int(size.x), int(size.y)});
    // Sent only when all canvases are planned: each plan may add to the list, and the jobs draw
    // from one buffer.
    t.SendCorners();
    for (const Job& job : t.jobs) t.Paint(job);
    t.ForgetUnmentioned();
    t.ShowInWindow();
}

// ---- What has to be drawn

// A canvas whose corners and recipe are those of the last time stays as it is.
void Painter::Tools::PlanCanvas(Canvas canvas) {
    Sheet& sheet = SheetOf(canvas);
    // Appends the canvas's corners to `written`. The sheet's canvas is passed rather than the
    // argument, as its size has been limited.
    Plan plan = planner.PlanFor(sheet.canvas, written);
    std::string recipe = RecipeFor(plan);
    // A view into `written`, good only until that grows or shrinks again; the corners are copied
    // out below before the next canvas adds its own.
    const std::span<const Corner> made = std::span(written).subspan(plan.firstCorner);
    if (sheet.drawing && recipe == sheet.recipe && made.size() == sheet.corners.size() &&
        (made.empty() || !std::memcmp(made.data(), sheet.corners.data(), made.size_bytes()))) {
        // Takes the unchanged corners back out, so that they are neither sent nor counted.
        written.resize(plan.firstCorner);
        return;
    }
    sheet.recipe = std::move(recipe);
    sheet.corners.assign(made.begin(), made.end());
    sheet.drawing = ++drawings;
    jobs.push_back({std::move(plan), &sheet});
}

// What is compared byte by byte must have no gaps between its parts.
static_assert(sizeof(Corner) == 18 * 4 && sizeof(Step) == 23 * 4);

// Appends the bare bytes of each value. The result is only ever compared with another made the
// same way, never read back.
template <class... Values> static void Note(std::string& recipe, const Values&... values) {
    (recipe.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
}

std::string Painter::Tools::RecipeFor(const Plan& plan) {
    std::string recipe;
    // Corners and steps may be the same while the pictures in the atlas have changed, so its count
    // belongs to every recipe.
    Note(recipe, atlas.Changes());
    for (const Step& step : plan.steps) {
        Note(recipe, step);
        // MapOf also brings the texture up to date here, before painting; PaintQuads relies on the
        // map being there. If canvas 2 shows a layer whose map goes from drawing 5 to 9, its
        // recipe differs and it is painted again.
        if (step.tileLayer >= 0) Note(recipe, MapOf(step.tileLayer).drawing);
        if (step.composition < 0) continue;
        const Composition& c = frame->compositions[std::size_t(step.composition)];
        recipe += c.shader;
        for (const auto& [name, number] : c.numbers) recipe += name, Note(recipe, number);
        for (const auto& [name, color] : c.colors) recipe += name, Note(recipe, color);
        for (const auto& [name, canvas] : c.textures) {
            const auto sheet = sheets.find(canvas.number);
            recipe += name;
            // A canvas without a sheet counts as 0, so its first drawing changes the recipe as
            // well.
            Note(recipe, sheet == sheets.end() ? 0 : sheet->second.drawing);
        }
    }
    return recipe;
}

// OpenGL ignores the number 0, so a sheet that never had a texture can be passed too. The numbers
// in the sheet stay, and the caller must overwrite or erase it.
static void Free(const Sheet& sheet) {
    glDeleteTextures(1, &sheet.texture);
    glDeleteFramebuffers(1, &sheet.frame);
}

// Leaves the new texture bound at the second place, where the constructor fills it at once. Its
// storage is fixed in size, so another size needs another texture.
static unsigned NewTexture(GLenum format, int width, int height, GLenum filter) {
    GLuint texture = 0;
    glActiveTexture(GL_TEXTURE1);               // the atlas keeps the first place
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
    for (GLenum which : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, which, GLint(filter));
    for (GLenum which : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, which, GL_CLAMP_TO_EDGE);
    return texture;
}

Sheet& Painter::Tools::SheetOf(Canvas canvas) {
    // Limited before the comparison below: a canvas asked for at 10000 pixels is compared as 8192
    // and keeps its texture, instead of being made anew each frame.
    canvas.width = Clamp(canvas.width, 1, 8192);
    canvas.height = Clamp(canvas.height, 1, 8192);
    Sheet& sheet = sheets[canvas.number];
    if (sheet.canvas != canvas || !sheet.texture) {
        Free(sheet);
        // Replaces the whole sheet, so its drawing number falls back to 0 and the new, undefined
        // texture is sure to be painted.
        sheet = {canvas, NewTexture(GL_RGBA8, canvas.width, canvas.height, GL_LINEAR)};
        glGenFramebuffers(1, &sheet.frame);
        glBindFramebuffer(GL_FRAMEBUFFER, sheet.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, sheet.texture, 0);
    }
    sheet.isMentioned = true;
    return sheet;
}

// Looks the cells over and sends them again if anything about them changed.
const TileMap& Painter::Tools::MapOf(int tileLayer) {
    // The layer's width must not be 0, since the height comes from dividing by it: 1000 cells in
    // rows of 100 make 10 rows.
    const TileLayer& layer = frame->tileLayers[std::size_t(tileLayer)];
    // May move the maps, so a reference from an earlier call must not be kept.
    if (maps.size() <= std::size_t(tileLayer)) maps.resize(std::size_t(tileLayer) + 1);
    TileMap& map = maps[std::size_t(tileLayer)];
    const int width = layer.width, height = int(layer.cells.size()) / layer.width;
    std::vector<Atlas::Region> tiles;
    for (const Tile& tile : layer.tiles) tiles.push_back(QuadWriter::IsOdd(tile) ? Atlas::Region{} : tile.picture);
    // The height needs no check of its own: as many cells in rows of the same width make as many
    // rows.
    if (map.width == width && map.atlasChanges == atlas.Changes() && map.tiles == tiles && std::ranges::equal(map.cells, layer.cells)) return map;

    if (map.width != width || map.height != height) {
        glDeleteTextures(1, &map.texture);
        map.texture = NewTexture(GL_RGBA16UI, width, height, GL_NEAREST);
    }
    // The new drawing number is what makes the canvases that show this layer differ from their
    // last recipe.
    map = {map.texture, width, height, {layer.cells.begin(), layer.cells.end()}, std::move(tiles), atlas.Changes(), ++drawings};
    std::vector<std::array<std::uint16_t, 4>> places(map.cells.size());
    for (std::size_t i = 0; i < places.size(); ++i) {
        // Such a cell keeps four zeros, a tile without size. This covers noTile, numbers past the
        // end of the tiles, and the odd ones that were emptied above.
        if (map.cells[i] >= map.tiles.size() || !map.tiles[map.cells[i]].number) continue;
        // A place has 11 bits for each of x and y, which leaves 5 above each for the page. Page 37
        // at x 100, y 200 is split into 5 and 1: the cell holds 100 + 5 * 2048 = 10340 and 200 + 1
        // * 2048 = 2248.
        const auto& [tileWidth, tileHeight, page, x, y, taken, columns, parts] = atlas.PlaceOf(map.tiles[map.cells[i]]);
        // The page takes the bits that corners on it leave.
        places[i] = {std::uint16_t(x | (page & 31) << 11), std::uint16_t(y | page >> 5 << 11), std::uint16_t(tileWidth), std::uint16_t(tileHeight)};
    }
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, map.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA_INTEGER, GL_UNSIGNED_SHORT, places.data());
    return map;
}

// SheetOf has marked the canvases that were planned; those that are only read by compositions are
// marked here. It must come after painting, which still uses the sheets.
void Painter::Tools::ForgetUnmentioned() {
    for (const Composition& c : frame->compositions)
        for (const auto& [name, canvas] : c.textures)
            if (const auto sheet = sheets.find(canvas.number); sheet != sheets.end()) sheet->second.isMentioned = true;
    for (auto sheet = sheets.begin(); sheet != sheets.end();) {
        if (!sheet->second.isMentioned) Free(sheet->second);
        // Reads the mark and clears it in one go, then steps on or erases.
        sheet = std::exchange(sheet->second.isMentioned, false) ? std::next(sheet) : sheets.erase(sheet);
    }
}

// ---- Drawing

void Painter::Tools::SendCorners() {
    // The index buffer's binding belongs to the vertex array, so this must be bound before the
    // indices are sent below.
    glBindVertexArray(cornerArray);
    if (written.empty()) return;
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(written.size() * sizeof(Corner)), written.data(), GL_STREAM_DRAW);
    const std::size_t quads = written.size() / 4;
    effort.quads = int(quads);
    if (quads <= quadsInOrder) return;
    // Makes room for twice as many, so that a slowly growing scene seldom sends indices again:
    // 1000 quads give 2000, or 12000 indices. The second quad's are 4 5 6 and 4 6 7.
    quadsInOrder = quads * 2;
    std::vector<std::uint32_t> triangles;       // two for each quad
    triangles.reserve(quadsInOrder * 6);
    for (std::uint32_t first = 0; first < quadsInOrder * 4; first += 4)
        for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * 4), triangles.data(), GL_STATIC_DRAW);
}

void Painter::Tools::Paint(const Job& job) {
    ++effort.canvases;
    glBindFramebuffer(GL_FRAMEBUFFER, job.sheet->frame);
    // Clearing heeds the scissor box but not the viewport; without this a Fill would wipe the
    // whole canvas.
    glEnable(GL_SCISSOR_TEST);
    // Colours are already multiplied by their opacity, so the source is added in full. One with
    // colour but no opacity only brightens what is below.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const Step& step : job.plan.steps) {
        glViewport(step.area.x, step.area.y, step.area.width, step.area.height);
        glScissor(step.clip.x, step.clip.y, step.clip.width, step.clip.height);
        if (step.kind == Step::Kind::Fill) {
            const Color c = step.background;
            // Multiplied like all that a canvas holds: red at opacity 0.5 is stored as 0.5, 0, 0,
            // 0.5.
            glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
            glClear(GL_COLOR_BUFFER_BIT);
        } else if (step.kind == Step::Kind::Compose) {
            Compose(frame->compositions[std::size_t(step.composition)]);
        } else {
            PaintQuads(step, job.plan.firstCorner);
        }
    }
}

void Painter::Tools::PaintQuads(const Step& step, std::size_t firstCorner) {
    using Shaders::Sampling;
    const Sampling sampling = step.kind == Step::Kind::Map ? Sampling::Map : step.kind == Step::Kind::Interface ? Sampling::Smooth : Sampling::Near;
    const unsigned program = quadPrograms[int(sampling)];
    glUseProgram(program);
    glUniformMatrix3x2fv(glGetUniformLocation(program, "toClip"), 1, false, step.toClipSpace.data());
    // Both places are bound for every step, since Compose puts its own textures there.
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, atlas.Texture());
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, step.tileLayer >= 0 ? maps[std::size_t(step.tileLayer)].texture : 0);
    glEnable(GL_BLEND);
    glBindVertexArray(cornerArray);
    // Four corners and six indices make a quad. With firstCorner 40 and firstQuad 3 it is (10 + 3)
    // * 6 = 78, which lies 312 bytes into the index buffer.
    const std::size_t firstIndex = (firstCorner / 4 + std::size_t(step.firstQuad)) * 6;
    glDrawElements(GL_TRIANGLES, step.quads * 6, GL_UNSIGNED_INT, reinterpret_cast<void*>(firstIndex * 4));
    ++effort.drawCalls;
}

// Asks the program for everything that it wants to know: what the composition does not say is 0 or transparent.
static CompositionProgram Examined(unsigned number) {
    CompositionProgram program{number, {}};
    GLint count = 0;
    glGetProgramiv(number, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        // Room for 99 characters and the closing zero; a longer name would come back cut and match
        // nothing in a composition.
        char name[100] = "";
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(number, GLuint(i), sizeof name, nullptr, &size, &type, name);
        program.parameters.push_back({name, type, glGetUniformLocation(number, name)});
    }
    return program;
}

const CompositionProgram& Painter::Tools::ProgramFor(const std::string& shader) {
    if (const auto known = compositionPrograms.find(shader); known != compositionPrograms.end()) return known->second;
    try {
        return compositionPrograms[shader] = Examined(Shaders::MakeForComposition(shader));
    } catch (const std::runtime_error& error) {
        Log::Error(error.what());
        // Stored under the name that failed, so the error is logged once and the shader is not
        // tried again each frame. Each name owns a program of its own, which the destructor
        // deletes. If "Copy" fails too, the exception goes on to the caller.
        return compositionPrograms[shader] = Examined(Shaders::MakeForComposition("Copy"));
    }
}

// Takes the first entry of that name, so later duplicates have no effect.
template <class Value> static Value Named(const std::vector<std::pair<std::string, Value>>& values, const std::string& name, Value otherwise) {
    const auto found = std::find_if(values.begin(), values.end(), [&](const auto& value) { return value.first == name; });
    return found == values.end() ? otherwise : found->second;
}

void Painter::Tools::Compose(const Composition& composition) {
    const CompositionProgram& program = ProgramFor(composition.shader);
    glUseProgram(program.number);
    int textures = 0;
    for (const auto& [name, type, place] : program.parameters) {
        if (type == GL_FLOAT) {
            glUniform1f(place, Named(composition.numbers, name, 0.f));
        } else if (type == GL_FLOAT_VEC4) {
            const Color c = Named(composition.colors, name, {0, 0, 0, 0});
            glUniform4f(place, c.r, c.g, c.b, c.a);
        } else if (type == GL_SAMPLER_2D) {
            // A texture that the composition does not name falls back to its own canvas, which the
            // check below turns into the empty texture.
            const Canvas canvas = Named(composition.textures, name, composition.canvas);
            const auto sheet = sheets.find(canvas.number);
            const bool isThere = sheet != sheets.end() && canvas.number != composition.canvas.number;      // none can read itself
            glActiveTexture(GLenum(GL_TEXTURE0 + textures));
            glBindTexture(GL_TEXTURE_2D, isThere ? sheet->second.texture : emptyTexture);
            // Places are given out from 0 in the order of the parameters, one for each sampler.
            glUniform1i(place, textures++);
        }
    }
    // The result replaces what was in the area instead of being laid over it.
    glDisable(GL_BLEND);
    // No corner data is bound: the vertex shader has to find the three corners of its one triangle
    // by itself.
    glBindVertexArray(emptyArray);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++effort.drawCalls;
}

void Painter::Tools::ShowInWindow() {
    // The sheet has been painted all the same, so Capture works for an unseen window too.
    if (window.IsUnseen()) return;
    const Sheet& sheet = sheets[0];
    const GLint width = sheet.canvas.width, height = sheet.canvas.height;
    // Copying between framebuffers heeds the scissor box, and the last step's would cut the
    // picture.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sheet.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Picture Painter::Capture(Canvas canvas) const {
    // Only the number counts; the size comes from the sheet.
    const auto found = tools_->sheets.find(canvas.number);
    if (found == tools_->sheets.end()) return {};
    const Sheet& sheet = found->second;
    Picture picture(sheet.canvas.width, sheet.canvas.height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sheet.frame);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.bytes.data());
    // It comes upside down.
    const std::ptrdiff_t row = std::ptrdiff_t(picture.width) * 4;
    // Swaps rows from the outside inwards until they meet. Of 5 rows, 0 and 4 change places, then
    // 1 and 3, and row 2 stays.
    for (auto upper = picture.bytes.begin(), lower = picture.bytes.end() - row; upper < lower; upper += row, lower -= row)
        std::swap_ranges(upper, upper + row, lower);
    // Canvases hold their colours multiplied by opacity; through the window nothing shines.
    for (std::size_t i = 0; i < picture.bytes.size(); i += 4) {
        std::uint8_t* b = &picture.bytes[i];
        if (!canvas.number) b[3] = 255;
        // Divides by opacity, rounded to the nearest: 64 at opacity 128 becomes (16320 + 64) / 128
        // = 128. Additive pictures can leave more colour than opacity, hence the limit: 200 at 100
        // would be 510. Opacity 0 cannot be divided by, and 255 changes nothing.
        if (b[3] != 0 && b[3] != 255) for (int c = 0; c < 3; ++c) b[c] = std::uint8_t(std::min(255, (b[c] * 255 + b[3] / 2) / b[3]));
    }
    return picture;
}

// ---- Beginning and end

static void GL_APIENTRY Complain(GLenum, GLenum type, GLuint, GLenum, GLsizei, const GLchar* message, const void*) {
    constexpr GLenum mistake = 0x824C;
    if (type == mistake) Log::Error("Drawing: ", message);
}

// A call that the graphics card refuses would otherwise pass in silence.
static void HearComplaints() {
    using Callback = void (GL_APIENTRY *)(GLenum, GLenum, GLuint, GLenum, GLsizei, const GLchar*, const void*);
    using SetCallback = void (GL_APIENTRY *)(Callback, const void*);
    constexpr GLenum complaints = 0x92E0, atOnce = 0x8242;
    // Asked first because a function pointer from SDL does not prove that the context supports the
    // function. Without the extension, drawing goes on unreported.
    if (!SDL_GL_ExtensionSupported("GL_KHR_debug")) return;
    const auto set = reinterpret_cast<SetCallback>(SDL_GL_GetProcAddress("glDebugMessageCallbackKHR"));
    if (!set) return;
    glEnable(complaints);
    glEnable(atOnce);
    set(&Complain, nullptr);
}

// Records the layout in the vertex array and takes its data from the array buffer, so both must be
// bound by the caller.
static void DescribeCorners() {
    // Anything but floats is scaled to the range 0 to 1, so a byte of 255 reaches the shader as 1.
    const auto numbers = [](GLuint place, int count, std::size_t offset, GLenum type = GL_FLOAT) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(Corner), reinterpret_cast<void*>(offset));
    };
    // These reach the shader as integers, unscaled, for values that must stay exact.
    const auto wholeNumbers = [](GLuint place, std::size_t offset, GLenum type) {
        glEnableVertexAttribArray(place);
        glVertexAttribIPointer(place, 4, type, sizeof(Corner), reinterpret_cast<void*>(offset));
    };
    // Together the eight places cover 8 + 8 + 16 + 16 + 4 + 4 + 8 + 8 = 72 bytes, all of a Corner.
    // A change to its members must be followed here and in the shader's inputs.
    numbers(0, 2, offsetof(Corner, place));
    numbers(1, 2, offsetof(Corner, texel));
    numbers(2, 4, offsetof(Corner, tint));
    numbers(3, 4, offsetof(Corner, hueSine));
    numbers(4, 4, offsetof(Corner, outline), GL_UNSIGNED_BYTE);
    wholeNumbers(5, offsetof(Corner, page), GL_UNSIGNED_BYTE);
    numbers(6, 2, offsetof(Corner, maskTexel));
    wholeNumbers(7, offsetof(Corner, mask), GL_UNSIGNED_SHORT);
}

Painter::Tools::Tools(Window& window) : window(window) {
    HearComplaints();
    using enum Shaders::Sampling;
    for (const auto sampling : {Near, Smooth, Map}) {
        const unsigned program = quadPrograms[int(sampling)] = Shaders::MakeForQuads(sampling);
        // Uniforms are set on the program in use and stay with it, so the two texture places need
        // setting only once.
        glUseProgram(program);
        glUniform1i(glGetUniformLocation(program, "atlas"), 0);
        glUniform1i(glGetUniformLocation(program, "cells"), 1);
    }
    glGenVertexArrays(1, &emptyArray);
    glGenVertexArrays(1, &cornerArray);
    glBindVertexArray(cornerArray);
    glGenBuffers(1, &corners);
    glGenBuffers(1, &order);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order);
    DescribeCorners();
    // Stands in for textures that a composition lacks. New storage has undefined contents, so its
    // one pixel is written explicitly.
    emptyTexture = NewTexture(GL_RGBA8, 1, 1, GL_NEAREST);
    const std::uint8_t transparent[4]{};
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, transparent);
}

// Runs before the atlas member is destroyed. Tile maps that were never filled have texture 0,
// which OpenGL skips.
Painter::Tools::~Tools() {
    for (const auto& [number, sheet] : sheets) Free(sheet);
    for (const TileMap& map : maps) glDeleteTextures(1, &map.texture);
    for (unsigned program : quadPrograms) glDeleteProgram(program);
    for (const auto& [name, program] : compositionPrograms) glDeleteProgram(program.number);
    glDeleteTextures(1, &emptyTexture);
    for (unsigned buffer : {corners, order}) glDeleteBuffers(1, &buffer);
    for (unsigned array : {cornerArray, emptyArray}) glDeleteVertexArrays(1, &array);
}
