using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Engine.Content;
using Engine.Hosting;
using Engine.Rendering;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine.UI;

/// <summary>A font file. All measures are in units of the text size.</summary>
public sealed class FontFace
{
    internal const int Units = 1 << 14;

    internal FontFace(string file, int number)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        var cut = name.LastIndexOf('_');
        Family = cut > 0 ? name[..cut] : name;
        Weight =
            int.TryParse(name[(cut + 1)..].TakeWhile(char.IsAsciiDigit).ToArray(), out var weight) ? weight
            : name.Contains("Bold") ? 700
            : 400;
        Number = number;
        var face = SKTypeface.FromFile(file) ?? throw new ContentException($"{file} is no font.");
        Drawn = new SKFont(face, Fonts.Em) { Hinting = SKFontHinting.None, Subpixel = true };
        using var blob = Map(face) ?? Blob.FromFile(file);
        Shaped = new Font(new Face(blob, 0));
        Shaped.SetScale(Units, Units);
        Ascent = -Drawn.Metrics.Ascent / Fonts.Em;
        Descent = Drawn.Metrics.Descent / Fonts.Em;
    }

    public string Family { get; }
    public int Weight { get; }
    public float Ascent { get; }
    public float Descent { get; }
    internal int Number { get; }
    internal SKFont Drawn { get; }
    internal Font Shaped { get; }

    public bool Has(int letter) => Drawn.ContainsGlyph(letter);

    /// <summary>Returns the file of a face as it is already mapped into memory for drawing; null if it is not. Reading
    /// it once more would take 25 MB for the fonts of all languages, most of which are never shown.</summary>
    static Blob? Map(SKTypeface face)
    {
        var file = face.OpenStream();
        var start = file.GetMemoryBase();
        if (start != IntPtr.Zero)
            return new Blob(start, file.Length, MemoryMode.ReadOnly, file.Dispose);
        file.Dispose();
        return null;
    }
}

/// <summary>A piece of text that is never broken, as glyphs of one face. It is measured in units of the text
/// size.</summary>
sealed record ShapedWord(ShapedWord.Glyph[] Glyphs, float Width, FontFace Face)
{
    /// <param name="Source">Index in the word of the first character that the glyph shows.</param>
    public readonly record struct Glyph(ushort Id, ushort Source, float X, float Y, float Advance);
}

/// <summary>The fonts of the game, and their letters drawn into an atlas. The atlas holds distances to the outlines, so
/// that letters are sharp at every size.</summary>
public sealed class Fonts
{
    internal const int Em = 52,
        Spread = 9;
    const int MaxWords = 20_000;

    sealed record Named(string Family, int Weight, string[]? Fallbacks, string? Letters);

    sealed record Settings(string[] Families, Dictionary<string, string[]> Languages, Dictionary<string, Named> Fonts);

    /// <summary>A letter in the atlas. Its area is relative to the pen, right and up, in units of the text
    /// size.</summary>
    public readonly record struct Letter(Vector4 Source, Rect Area);

    readonly record struct Key(int Face, int Glyph, bool IsLarge);

    /// <summary>The picture of a letter before it is in the atlas: distances to its outline. The pen is at (0, 0), and y
    /// points down.</summary>
    sealed record Drawing(int Left, int Top, int Width, int Height, byte[] Distances);

    readonly List<FontFace> faces = [];
    readonly Settings settings;
    readonly Dictionary<(int weight, int letter), FontFace> chosen = [];
    readonly Dictionary<Key, Letter> letters = [];
    readonly Dictionary<string, TextFont> named = [];
    readonly Dictionary<int, Dictionary<string, ShapedWord>> words = [];
    readonly Buffer buffer = new();
    int generation;
    string language = "";

    public Fonts(ContentFolder content)
    {
        settings = new AuthoredJson().Read<Settings>(content, "fonts.json");
        foreach (var file in content.Names("fonts", "*.ttf"))
            faces.Add(new FontFace(content.PathOf($"fonts/{file}"), faces.Count));
        if (faces.Count == 0)
            foreach (var file in SystemFonts())
                faces.Add(new FontFace(file, faces.Count));
        if (faces.Count == 0)
            throw new ContentException(
                $"There are no fonts, so no text could be read: not in {content.PathOf("fonts")}, and not on this system. ./play fetches them when it can reach the network."
            );
        SortFaces();
    }

    public Atlas Letters { get; } = new("letters", 2048, 1);
    public IReadOnlyList<FontFace> Faces => faces;

    /// <summary>Code of the language, two letters such as "ja". It decides how letters look that several languages
    /// share.</summary>
    public string Language
    {
        get => language;
        set
        {
            if (language == value)
                return;
            language = value;
            ChooseAnew();
        }
    }

    /// <summary>Fonts that supply letters which the main family lacks, before the other families do.</summary>
    public IReadOnlyList<TextFont> Fallbacks
    {
        get;
        set
        {
            field = [.. value];
            ChooseAnew();
        }
    } = [];

    public IEnumerable<string> Names => settings.Fonts.Keys;

    void ChooseAnew()
    {
        chosen.Clear();
        foreach (var font in named.Values)
            font.Chosen.Clear();
        words.Clear();
        SortFaces();
        LanguageVersion++;
    }

    /// <summary>Changes with the language and the fallbacks. Texts have to be laid out anew then.</summary>
    public int LanguageVersion { get; private set; }

    /// <summary>A font by its name in <c>fonts.json</c>.</summary>
    public TextFont this[string name]
    {
        get
        {
            if (named.TryGetValue(name, out var font))
                return font;
            if (!settings.Fonts.TryGetValue(name, out var found))
                throw new ContentException(
                    $"fonts.json has no font '{name}'.{Nearest.Hint(name, settings.Fonts.Keys)}"
                );
            return named[name] = new TextFont(
                name,
                this,
                found.Family,
                found.Weight,
                [.. (found.Fallbacks ?? []).Select(other => this[other])]
            )
            {
                Letters = found.Letters?.EnumerateRunes().Select(rune => rune.Value).ToHashSet(),
            };
        }
    }

    /// <summary>Finds the face for a letter: in the first family that has it, the one with the nearest
    /// weight.</summary>
    public FontFace FaceFor(int letter, int weight, TextFont? font = null)
    {
        var known = font?.Chosen ?? chosen;
        if (known.TryGetValue((weight, letter), out var face))
            return face;
        if (font != null)
            return known[(weight, letter)] = FaceOf(letter, weight, font) ?? FaceFor(letter, weight);
        foreach (var candidate in faces)
        {
            if (face != null && candidate.Family != face.Family)
                break;
            if (
                (face == null || Math.Abs(candidate.Weight - weight) < Math.Abs(face.Weight - weight))
                && candidate.Has(letter)
            )
                face = candidate;
        }
        // Control characters are never seen, so any face will do.
        if (face == null && (letter <= ' ' || Rune.GetUnicodeCategory(new Rune(letter)) == UnicodeCategory.Format))
            face = faces[0];
        if (face == null)
            Log.Once(LogLevel.Warning, $"No font has the letter {char.ConvertFromUtf32(letter)} ({letter:x4}).");
        return known[(weight, letter)] = face ?? (letter == '?' ? faces[0] : FaceFor('?', weight));
    }

    /// <summary>The face with the nearest weight in the font's own family, or else in its fallbacks; null if none has
    /// the letter.</summary>
    FontFace? FaceOf(int letter, int weight, TextFont font)
    {
        FontFace? best = null;
        foreach (var face in faces)
            if (
                face.Family == font.Family
                && font.Allows(letter)
                && (best == null || Math.Abs(face.Weight - weight) < Math.Abs(best.Weight - weight))
                && face.Has(letter)
            )
                best = face;
        for (var i = 0; best == null && i < font.Fallbacks.Count; i++)
            best = FaceOf(letter, font.Fallbacks[i].Weight, font.Fallbacks[i]);
        return best;
    }

    /// <summary>Draws the letters of a text into the atlas; returns those that the font itself lacks.</summary>
    internal string Prepare(string text, TextFont font)
    {
        var missing = new StringBuilder();
        var glyphs = new HashSet<(FontFace, int)>();
        foreach (var rune in text.EnumerateRunes().Distinct())
        {
            if (rune.Value <= ' ')
                continue;
            var face = FaceFor(rune.Value, font.Weight, font);
            if (face.Family != font.Family || !font.Allows(rune.Value))
                missing.Append(rune.ToString());
            else
                foreach (var glyph in Shape(rune.ToString(), face).Glyphs)
                    glyphs.Add((face, glyph.Id));
        }
        Add(glyphs);
        return missing.ToString();
    }

    /// <summary>Draws all of these letters at once, on all processors: a language may have thousands.</summary>
    void Add(IEnumerable<(FontFace Face, int Glyph)> wanted)
    {
        ForgetLostLetters();
        var missing = wanted.Where(letter => !letters.ContainsKey(KeyOf(letter))).ToArray();
        var drawings = new Drawing?[missing.Length];
        Parallel.For(0, missing.Length, i => drawings[i] = Draw(missing[i].Face, missing[i].Glyph, scale: 1));
        for (var i = 0; i < missing.Length; i++)
            letters[KeyOf(missing[i])] = Put(drawings[i], scale: 1);

        static Key KeyOf((FontFace Face, int Glyph) letter) => new(letter.Face.Number, letter.Glyph, IsLarge: false);
    }

    void SortFaces()
    {
        string[] order =
        [
            .. settings.Languages.GetValueOrDefault(language, []),
            .. Fallbacks.Select(font => font.Family),
            .. settings.Families,
        ];
        var first = settings.Families[0];
        faces.Sort((a, b) => Rank(a).CompareTo(Rank(b)) is var rank and not 0 ? rank : a.Weight.CompareTo(b.Weight));

        // The main family comes first in all languages.
        int Rank(FontFace face) =>
            face.Family == first ? -1
            : Array.IndexOf(order, face.Family) is >= 0 and var index ? index
            : order.Length;
    }

    /// <summary>Turns a word into glyphs. It allocates only for words that were not seen before.</summary>
    internal ShapedWord Shape(ReadOnlySpan<char> word, FontFace face)
    {
        ref var known = ref CollectionsMarshal.GetValueRefOrAddDefault(words, face.Number, out _);
        known ??= [];
        var lookup = known.GetAlternateLookup<ReadOnlySpan<char>>();
        if (lookup.TryGetValue(word, out var shaped))
            return shaped;
        if (known.Count > MaxWords)
            known.Clear();
        buffer.ClearContents();
        buffer.AddUtf16(word);
        buffer.GuessSegmentProperties();
        face.Shaped.Shape(buffer);
        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        var glyphs = new ShapedWord.Glyph[infos.Length];
        var pen = 0f;
        for (var i = 0; i < glyphs.Length; i++)
        {
            const float unit = 1f / FontFace.Units;
            var position = positions[i];
            var advance = positions[i].XAdvance * unit;
            glyphs[i] = new ShapedWord.Glyph(
                (ushort)infos[i].Codepoint,
                (ushort)infos[i].Cluster,
                pen + position.XOffset * unit,
                position.YOffset * unit,
                advance
            );
            pen += advance;
        }
        return known[word.ToString()] = new ShapedWord(glyphs, pen, face);
    }

    /// <param name="isLarge">True for headlines, whose letters are drawn at twice the resolution.</param>
    internal Letter this[FontFace face, int glyph, bool isLarge]
    {
        get
        {
            ForgetLostLetters();
            var key = new Key(face.Number, glyph, isLarge);
            if (letters.TryGetValue(key, out var letter))
                return letter;
            var scale = isLarge ? 2 : 1;
            return letters[key] = Put(Draw(face, glyph, scale), scale);
        }
    }

    /// <summary>A full atlas is emptied, and then all letters have to be drawn again.</summary>
    void ForgetLostLetters()
    {
        if (generation == Letters.Generation)
            return;
        letters.Clear();
        generation = Letters.Generation;
    }

    /// <summary>Draws a letter, on any thread. Returns null if nothing of it can be seen.</summary>
    static Drawing? Draw(FontFace face, int glyph, int scale)
    {
        using var path = face.Drawn.GetGlyphPath((ushort)glyph);
        if (path == null || path.IsEmpty)
            return null;
        var bounds = path.TightBounds;
        var spread = Spread * scale;
        var left = (int)MathF.Floor(bounds.Left * scale) - spread;
        var top = (int)MathF.Floor(bounds.Top * scale) - spread;
        var width = (int)MathF.Ceiling(bounds.Right * scale) + spread - left;
        var height = (int)MathF.Ceiling(bounds.Bottom * scale) + spread - top;
        using var bitmap = new SKBitmap(
            new SKImageInfo(
                width * DistanceField.Finer,
                height * DistanceField.Finer,
                SKColorType.Alpha8,
                SKAlphaType.Premul
            )
        );
        using (var canvas = new SKCanvas(bitmap))
        using (var paint = new SKPaint { IsAntialias = true, Color = SKColors.White })
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(DistanceField.Finer);
            canvas.Translate(-left, -top);
            canvas.Scale(scale);
            canvas.DrawPath(path, paint);
        }
        var distances = DistanceField.From(bitmap.GetPixelSpan(), bitmap.RowBytes, bitmap.Width, bitmap.Height, spread);
        return new Drawing(left, top, width, height, distances);
    }

    /// <summary>Adds the picture of a letter to the atlas.</summary>
    Letter Put(Drawing? drawing, int scale)
    {
        if (drawing == null)
            return default;
        var source = Letters.Put(drawing.Width, drawing.Height, drawing.Distances);
        ForgetLostLetters();
        var em = Em * scale;
        var corner = new Vector2(drawing.Left, -drawing.Top - drawing.Height);
        return new Letter(source, new Rect(corner / em, new Vector2(drawing.Width, drawing.Height) / em));
    }

    /// <summary>Fonts of the operating system, for machines where the game's own ones could not be fetched.</summary>
    static IEnumerable<string> SystemFonts()
    {
        var folder =
            OperatingSystem.IsWindows() ? Environment.GetFolderPath(Environment.SpecialFolder.Fonts)
            : OperatingSystem.IsMacOS() ? "/System/Library/Fonts"
            : "/usr/share/fonts";
        return !Directory.Exists(folder)
            ? []
            : Directory
                .EnumerateFiles(folder, "*.ttf", SearchOption.AllDirectories)
                .Order(StringComparer.Ordinal)
                .Take(40);
    }
}
