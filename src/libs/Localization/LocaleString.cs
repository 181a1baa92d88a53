using System.Globalization;

namespace Kestro.Localization;

/// <summary>Text with placeholders for values, <c>{0}</c>, and for images: <c>{image3}</c>, <c>{image3:50}</c> at half
/// size, <c>{image3:row}</c> as high as the row.</summary>
public sealed partial class LocaleString
{
    const string ImageMark = "image";

    public LocaleString(string text)
        : this()
    {
        Value = text.Trim();
        Initialize();
    }

    public enum SectionTypes
    {
        Text,
        Image,
    }

    /// <summary>Whether the text has no braces, and therefore no placeholders.</summary>
    public bool Simple { get; private set; }
    public bool ContainsImageRef => ImgSplit.Count > 0;

    /// <summary>Sections by number, in the order of their first occurrence.</summary>
    public List<Section> Sections => field ??= [];

    /// <summary>The different image placeholders, including braces.</summary>
    public List<string> ImgSplit => field ??= [];

    public static implicit operator string(LocaleString text) => text.Value;

    /// <summary>Finds the sections of the text. A closing brace without an opening one is normal text.</summary>
    public void Initialize()
    {
        Sections.Clear();
        ImgSplit.Clear();
        Simple = !Value.AsSpan().ContainsAny('{', '}');
        var imageIndex = Value.StartsWith('{') ? -1 : 0;
        var open = Value.IndexOf('{');
        while (open >= 0 && Value.IndexOf('}', open) is var close and >= 0)
        {
            var section = new Section(Value[open..(close + 1)]);
            open = Value.IndexOf('{', close);
            if (section.ID < 0)
                continue;
            if (!ContainsSection(section.ID))
                Sections.Add(section);
            if (section.SectionType != SectionTypes.Image)
                continue;
            var position = new Section.PositionInfo(imageIndex++, section.Scale, section.ScaleToRow, section.Content);
            GetSectionByID(section.ID)!.Positions.Add(position);
            if (!ImgSplit.Contains(section.Content))
                ImgSplit.Add(section.Content);
        }
    }

    public bool ContainsSection(int id) => GetSectionByID(id) != null;

    public Section? GetSectionByID(int id) => Sections.Find(section => section.ID == id);

    public void ReplaceSectionWithID(int id, Section section)
    {
        for (var i = 0; i < Sections.Count; i++)
            if (Sections[i].ID == id)
                Sections[i] = section;
    }

    public sealed class Section
    {
        public Section(string content)
        {
            Content = content;
            SectionType = content.Contains(ImageMark) ? SectionTypes.Image : SectionTypes.Text;
            if (!content.Contains(':'))
            {
                ID = NumberIn(content);
                return;
            }
            var parts = content.Trim('{', '}', ' ').Split(':', StringSplitOptions.RemoveEmptyEntries);
            if (parts is not [var name, var size] || !name.Contains(ImageMark))
                return;
            ID = NumberIn(name);
            ScaleToRow = size.Equals("row", StringComparison.OrdinalIgnoreCase);
            if (int.TryParse(size, CultureInfo.InvariantCulture, out var scale))
                Scale = scale;
        }

        /// <summary>Number of the section; -1 if the braces don't contain a valid one.</summary>
        public int ID { get; } = -1;
        public SectionTypes SectionType { get; }

        /// <summary>The placeholder, including braces.</summary>
        public string Content { get; }

        /// <summary>Size of the image in percent.</summary>
        public int Scale { get; } = 100;
        public bool ScaleToRow { get; }
        public List<PositionInfo> Positions { get; } = [];

        public bool ContainsPosition(int index) => GetPositionAtIndex(index) != null;

        public PositionInfo? GetPositionAtIndex(int index) => Positions.Find(position => position.Index == index);

        public void ReplacePositionAtIndex(int index, PositionInfo info)
        {
            if (Positions.FindIndex(position => position.Index == index) is var found and >= 0)
                Positions[found] = info;
        }

        static int NumberIn(string text) =>
            int.TryParse(text.Replace(ImageMark, "").Trim('{', '}'), CultureInfo.InvariantCulture, out var id)
                ? id
                : -1;

        /// <param name="Index">Index of the image in the whole text.</param>
        public sealed record PositionInfo(int Index, int Scale, bool ScaleToRow, string Content);
    }
}
