/*
 * Checks how labels break, shape, shrink and paint their text in many scripts. Setting a label's
 * properties is enough to read its lines and glyphs, while painted vertices need a frame. Widths
 * and breaks depend on the fonts, so most tests begin with Start, which skips them where the fonts
 * are missing.
 */
using System.Numerics;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Engine.Tests;

public class MenuTextTests
{
    static Screen Start()
    {
        var screen = new Screen();
        if (screen.UI.Fonts.Faces.All(face => face.Family != "NotoSansSC"))
            Assert.Skip("The fonts are not here; ./test fetches them.");
        return screen;
    }

    /// <summary>The expected text has a bar wherever a new line begins.</summary>
    [Theory]
    [InlineData(130, "A quick brown fox", "A quick |brown fox")]
    [InlineData(60, "Unbreakable", "Unbr|eaka|ble")]
    [InlineData(110, "你好，世界！快跑。", "你好，|世界！|快跑。")]
    [InlineData(120, "การแข่งขันเริ่ม", "การแข่งขัน|เริ่ม")]
    [InlineData(130, "안녕하세요 세계", "안녕하세요 |세계")]
    [InlineData(300, "one\ntwo", "one\n|two")]
    [InlineData(130, "ブタの貯金箱", "ブタの|貯金箱")]
    [InlineData(130, "ブタの貯金箱。\nコイン", "ブタの貯|金箱。\n|コイン")]
    [InlineData(130, "今週のスター", "今週の|スター")]
    [InlineData(130, "フェア・スター", "フェア・|スター")]
    [InlineData(60, "コンテスト", "コン|テス|ト")]
    [InlineData(300, "<b>a</b> <color=#f00>b</color> < c", "<b>a</b> <color=#f00>b</color> < c")]
    public void Lines_end_where_their_script_allows(float width, string text, string expected)
    {
        using var screen = Start();
        var label = screen.Add("Label", new Vector2(width, 400)).Object.Add<Label>();
        label.Size = 24;
        label.Text = text;
        // A line tells only where it begins, so each piece runs up to the start of the next and
        // the last to the end of the text. Spaces and line breaks therefore belong to the line
        // that they end, and tags stay in the text though they take up no width.
        var lines = label.Lines.ToArray();
        Assert.Equal(
            expected,
            string.Join(
                '|',
                lines.Select((line, i) => text[line.First..(i == lines.Length - 1 ? text.Length : lines[i + 1].First)])
            )
        );
    }

    [Fact]
    public void Balanced_lines_are_about_equally_long_and_no_more_than_before()
    {
        using var screen = Start();
        var label = screen.Add("Label", new Vector2(500, 400)).Object.Add<Label>();
        label.Text = "Your heroes will be right here when you come back.";
        var lines = label.Lines.Length;
        label.Balances = true;
        // Balancing may move words between lines but not add a line. Without it the last line
        // could be left with a word or two.
        Assert.Equal(lines, label.Lines.Length);
        Assert.InRange(label.Lines[^1].Width / label.Lines[0].Width, 0.7f, 1.3f);
    }

    [Fact]
    public void Scripts_are_shaped_and_every_language_has_its_letters()
    {
        using var screen = Start();
        var label = screen.Add("Label", new Vector2(900, 400)).Object.Add<Label>();
        label.Text = "Wörter Слово Λέξη 词语 ことば 단어 คำ शब्द";
        // The two letters of "ब्द" that are joined become fewer signs than characters.
        Assert.True(label.Glyphs.Length < label.Text.Length);
        foreach (var glyph in label.Glyphs)
            Assert.True(glyph.Advance >= 0);
        // Three characters, two consonants and the sign that joins them, become a single glyph.
        label.Text = "क्ष";
        Assert.Equal(1, label.Glyphs.Length);

        var fonts = screen.UI.Fonts;
        // The answer holds the letters that the font lacks.
        Assert.Equal("你", fonts["Title"].AddLetters("abc你"));
        label.Font = fonts["Thai"];
        Assert.Equal(
            ("Mitr", "MPLUSRounded1c"),
            (fonts.FaceFor('a', 600, label.Font).Family, fonts.FaceFor('ね', 600, label.Font).Family)
        );
        label.Text = "<link=shop>Shop</link> <sprite=icons/coin>";
        // The text is centred on 500, so 5 units in from its left edge is the linked word, and 5
        // in from its right edge is the sprite outside the link.
        Assert.Equal("shop", label.LinkAt(new Vector2(500 - label.PreferredWidth / 2 + 5, 250)));
        Assert.Null(label.LinkAt(new Vector2(500 + label.PreferredWidth / 2 - 5, 250)));
    }

    [Fact]
    public void A_changing_number_allocates_nothing_and_text_shrinks_to_fit()
    {
        using var screen = Start();
        var label = screen.Add("Label", new Vector2(200, 40)).Object.Add<Label>();
        // The first rounds fill caches and let buffers grow. From number 1263 on the value passes
        // ten million and has its full eight digits, so the measured rounds need no longer text
        // than the warm-up did.
        for (var i = 0; i < 3000; i++)
            Show(i);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 3000; i < 3600; i++)
            Show(i);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        label.MinSize = 8;
        label.Size = 40;
        label.Text = "Far too long for its place";
        Assert.InRange(label.ShownSize, 12, 25);

        // A text that may not shrink ends with three dots, whether it has one line or several.
        label.MinSize = 0;
        label.MaxLines = 1;
        // The three dots are one glyph, which the subtraction leaves out. With wrapping on, the
        // text is cut after a whole word.
        Assert.Equal((1, "Far too ".Length), (label.Lines.Length, label.Glyphs.Length - 1));
        // Without wrapping the cut may fall within a word, so the line fills most of the 200
        // units.
        label.Wraps = false;
        Assert.True(label.Lines[0].Width is > 150 and <= 200, $"{label.Lines[0].Width}");

        void Show(int number)
        {
            label.Set(number * 7919L, "N0");
            screen.Canvas.Update();
        }
    }

    [Fact]
    public void Letters_that_leave_the_texture_while_a_text_is_painted_are_painted_again()
    {
        using var screen = new Screen();
        var label = screen.Add("Text", new Vector2(200)).Object.Add<Label>();
        label.Text = "A";
        screen.Frame();

        // The next new letter empties the full texture.
        const int side = 2000;
        // Takes up most of the letter texture while the A that was already painted still has its
        // place in it.
        screen.UI.Fonts.Letters.Put(side, side - 100, new byte[side * side]);
        label.Text = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
        screen.Frame();
        var painted = screen.Canvas.Picture.Vertices.ToArray();

        // A fresh painting with all letters in place is the measure: had the first one kept
        // coordinates from before the texture was emptied, the vertices would differ.
        label.SetVerticesDirty();
        screen.Frame();
        Assert.Equal(screen.Canvas.Picture.Vertices.ToArray(), painted);
    }
}
