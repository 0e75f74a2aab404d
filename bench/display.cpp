// A frame full of lists: 300 rows of ten pictures and a text, with clips and masks, from 8 atlases. The peer has the
// same quads ready in buffers and draws them with one call a texture. What comes before the GPU is measured by itself,
// and so are 300 texts that change.
#include "bench/Measure.h"

#include "runtime/display/Image.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/TextField.h"

#include <GLES3/gl3.h>

using namespace rt;

namespace {

constexpr int rows = 300, pictures = 10, letters = 12, atlases = 8, side = 48;

// Where row and picture stand on a stage of 1080 x 1920.
Point placeOf(int row, int column) { return {row % 2 * 540.0 + column * side, row / 2 * 12.0}; }
// Steps of 50 for parts of 48 leave a gap between neighbours. Row 3, column 2 starts at 250, 100;
// the farthest part ends at 998, 498, well inside an atlas of 1024.
Rect partOf(int row, int column) { return {(row + column) % 20 * 50.0, column * 50.0, side, side}; }
// Rows 3, 13, 23 and so on, 30 of the 300. The tree and the peer both ask here, so that they mask
// the same rows.
bool isMasked(int row) { return row % 10 == 3; }

// Its quads are filled in once by the scene and only handed on here, so the frame of lists does
// not include the cost of laying out text.
struct Words : Node2D // a text whose layout is done
{
    Rect contentBounds() const override { return {0, 0, letters * 5, 12}; }
    void draw(Renderer2D& renderer) override { renderer.glyphs(glyphs); }
    std::vector<GlyphQuad> glyphs;
};

struct Scene : Counted
{
    static Scene& instance() { return singleton<Scene>(); }

    Scene()
    {
        // The last argument leaves a value alone that the environment has already. It is set
        // before the stage opens, since a driver may read it only when it starts.
        setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
        Stage::instance().open({"", 1080, 1920, true});
        for (int i = 0; i < atlases; ++i) {
            const auto bitmap = make<Bitmap>(1024, 1024, 0x80204060U + std::uint32_t(i) * 0x1F0B07);
            bitmap->setPixel(0, 0, 0xFFFFFFFF); // else it would be a texture of one colour
            textures.push_back(GpuTexture::fromBitmap(bitmap, "atlas"));
        }
        // Has to stay the last texture: fill() and the peer both find the mask with
        // textures.back().
        textures.push_back(GpuTexture::fromBitmap(make<Bitmap>(64, 64, 0xC0000000), "mask"));
        // One glyph of 10 x 12, hence 120 bytes of even coverage, serves for all letters.
        letter = GlyphPages::instance().add(10, 12, Bytes(120, 200));
        fill();
    }

    void fill()
    {
        const auto mask = make<Image>(textures.back());
        // 480 wide, which is just where the text of a line begins. A masked line therefore shows
        // its pictures and none of its words.
        mask->setWidth(pictures * side);
        Ref<Sprite> list;
        for (int row = 0; row < rows; ++row) {
            // A new list every 15 rows, which makes 20 clips in a frame.
            if (row % (rows / 20) == 0) {
                list = make<Sprite>();
                // Begins one pixel below the top of the list's first line, so that the clip really
                // cuts something. For row 15 the line stands at 7 * 12 = 84 and the clip starts at
                // 85.
                list->setClipRect(Rect{0, placeOf(row, 0).y + 1, 1080, 500});
                root->addChild(list);
            }
            const auto line = make<Sprite>();
            line->moveTo(placeOf(row, 0).x, placeOf(row, 0).y);
            for (int column = 0; column < pictures; ++column) {
                // Neighbouring lines take different atlases, so the renderer cannot simply draw
                // the tree in order with one texture.
                const auto& atlas = textures[std::size_t(row % atlases)];
                const auto image = make<Image>(atlas->cut(partOf(row, column)));
                image->setX(column * side);
                line->addChild(image);
            }
            const auto words = make<Words>();
            for (int i = 0; i < letters; ++i)
                words->glyphs.push_back({letter.page, letter.source, {i * 5.0, 0, 10, 12}});
            words->setX(pictures * side);
            line->addChild(words);
            if (isMasked(row)) line->setMask(mask.get());
            list->addChild(line);
        }
        layer->start();
    }

    // In both ways the whole picture is drawn and waited for.
    void draw(const std::function<void()>& content)
    {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        content();
        // Without the wait, commands still queued by one way would be paid for by the other.
        glFinish();
    }

    std::vector<Ref<GpuTexture>> textures;
    GlyphPages::Place letter;
    // Built before the constructor's body runs, and in this order: layer is given root and so has
    // to be declared after it.
    Ref<Sprite> root = make<Sprite>();
    Ref<Layer2D> layer = make<Layer2D>(root, GpuStage::instance());
};

class Peer
{
public:
    // Sorts the quads of all rows by texture and mask, then uploads each list once. The scene must
    // exist first, as it opens the stage and makes the textures whose names are the keys.
    Peer()
    {
        const auto& scene = Scene::instance();
        for (int row = 0; row < rows; ++row) {
            // Each key becomes one draw call, at most 13 in all: eight atlases without the mask,
            // the four odd ones with it as well, and the page of letters.
            auto& list = lists_[{scene.textures[std::size_t(row % atlases)]->glName(), isMasked(row)}];
            for (int column = 0; column < pictures; ++column)
                add(list, placeOf(row, column), partOf(row, column), 1024, 1.0F / pictures * float(column));
            const Point start = placeOf(row, pictures);
            if (isMasked(row)) continue; // the mask ends before the text
            for (int i = 0; i < letters; ++i)
                add(lists_[{scene.letter.page->glName(), false}], {start.x + i * 5, start.y}, scene.letter.source,
                    float(scene.letter.page->width()), 0);
        }
        for (auto& [look, list] : lists_) {
            glGenVertexArrays(1, &list.array);
            glBindVertexArray(list.array);
            GLuint buffer = 0;
            glGenBuffers(1, &buffer);
            glBindBuffer(GL_ARRAY_BUFFER, buffer);
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.vertices.size() * 4), list.vertices.data(), GL_STATIC_DRAW);
            glEnableVertexAttribArray(0);
            // A vertex is six floats, 24 bytes: place on the stage and in the texture in the first
            // four, place in the mask in the last two, from byte 16.
            glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, 24, nullptr);
            glEnableVertexAttribArray(1);
            glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, 24, reinterpret_cast<const void*>(16));
        }
        // In the order of the bool in the key: 0 draws plainly, 1 multiplies by the mask's alpha.
        programs_ = {link("texture(picture, place)"), link("texture(picture, place) * texture(mask, inMask).a")};
    }

    void draw()
    {
        glViewport(0, 0, 1080, 1920);
        glEnable(GL_BLEND);
        // The source factor of one takes colours as already multiplied by their alpha.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, Scene::instance().textures.back()->glName());
        // Back to unit 0 before the loop, which binds its pictures to the active unit; otherwise
        // it would replace the mask on unit 1.
        glActiveTexture(GL_TEXTURE0);
        for (const auto& [look, list] : lists_) {
            glUseProgram(programs_[look.second]);
            glBindTexture(GL_TEXTURE_2D, look.first);
            glBindVertexArray(list.array);
            // Six floats make a vertex, so the ten pictures of a row are 360 floats and 60
            // vertices.
            glDrawArrays(GL_TRIANGLES, 0, GLsizei(list.vertices.size() / 6));
        }
        glBindVertexArray(0);
    }

private:
    struct List
    {
        std::vector<float> vertices;
        GLuint array = 0;
    };

    // Appends two triangles, six vertices, for one quad. For row 3, column 2, at 636, 12 with its
    // part at 250, 100, the corner 1, 1 becomes 684, 60, then 298 / 1024 and 148 / 1024, then 0.3
    // and 1 in the mask, each picture covering a tenth of its width.
    static void add(List& list, const Point& where, const Rect& part, float size, float inMask)
    {
        for (const auto& [x, y] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 0}, {1, 1}, {0, 1}})
            for (const double value :
                 {where.x + x * part.width, where.y + y * part.height, (part.x + x * part.width) / size,
                  (part.y + y * part.height) / size, inMask + x * 0.1, double(y)})
                list.vertices.push_back(float(value));
    }

    // The two programs differ only in the expression for the pixel. The vertex shader turns stage
    // pixels into clip space: x 0 to 1080 becomes -1 to 1, and y is turned over, since the stage
    // counts downwards.
    static GLuint link(const std::string& color)
    {
        const GLuint program = glCreateProgram();
        const auto attach = [&](GLenum type, const std::string& source) {
            const std::string whole = "#version 300 es\nprecision highp float;\n" + source;
            const char* text = whole.c_str();
            const GLuint shader = glCreateShader(type);
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
        };
        attach(GL_VERTEX_SHADER, "layout(location = 0) in vec4 at; layout(location = 1) in vec2 m; out vec2 place;"
                                 "out vec2 inMask; void main() { gl_Position = vec4(at.x / 540.0 - 1.0, "
                                 "1.0 - at.y / 960.0, 0, 1); place = at.zw; inMask = m; }");
        attach(GL_FRAGMENT_SHADER, "in vec2 place; in vec2 inMask; uniform sampler2D picture; uniform sampler2D mask;"
                                   "out vec4 pixel; void main() { pixel = " +
                                       color + "; }");
        glLinkProgram(program);
        // A uniform is set on the program in use. Only the mask needs it; picture keeps its
        // initial 0, the unit on which draw() binds the textures.
        glUseProgram(program);
        glUniform1i(glGetUniformLocation(program, "mask"), 1);
        return program;
    }

    std::map<std::pair<GLuint, bool>, List> lists_;
    std::array<GLuint, 2> programs_{};
};

void drawTree()
{
    auto& scene = Scene::instance();
    scene.draw([&] { scene.layer->render(); });
}

void drawBuffers()
{
    // Built in the first call only; later calls find the buffers ready.
    static Peer peer;
    Scene::instance().draw([] { peer.draw(); });
}

// A renderer without programs collects everything and draws nothing.
void collect(Sprite& root)
{
    static Renderer2D renderer;
    renderer.drawTree(root, 1080, 1920);
}

void changeTexts()
{
    Scene::instance(); // opens the stage
    static std::vector<Ref<TextField>> fields;
    static const auto root = make<Sprite>();
    static int change = 0;
    if (fields.empty()) {
        FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
        for (int row = 0; row < rows; ++row) {
            fields.push_back(make<TextField>(200, 12, "", "", 12));
            fields.back()->moveTo(placeOf(row, 0).x, placeOf(row, 0).y);
            root->addChild(fields.back());
        }
    }
    // A new number each time, so that no field is given the text it already has. The remainder
    // below keeps it to three digits at most.
    ++change;
    for (const auto& field : fields)
        field->setText("步兵 <#30a040>" + std::to_string(change % 1000) + "</#>/1200 洛阳");
    collect(*root);
}

using namespace std::chrono_literals;

// The goal allows 1.3 times the peer's time: if the buffers take 10 ms, the tree may take 13.
const Measure lists("a frame of lists", "ready-made buffers", 1 / 1.3, drawTree, drawBuffers);
const Measure before(
    "lists before the GPU", "the 4 ms they may cost", 1, [] { collect(*Scene::instance().root); }, [] { spend(4ms); });
const Measure texts("change 300 texts", "the 3 ms it may cost", 1, changeTexts, [] { spend(3ms); });

} // namespace
