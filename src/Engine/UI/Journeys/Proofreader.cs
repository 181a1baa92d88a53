using System.Numerics;
using Engine.Scenes;

namespace Engine.UI.Journeys;

/// <summary>Finds the texts on the screen that a player could not read well, and what leaves the window.</summary>
public sealed class Proofreader(UserInterface ui)
{
    /// <summary>The smallest size of text that can be read, in points of a screen that is 720 high.</summary>
    const float SmallestSize = 11;

    /// <summary>How far a text may reach out of its rectangle, or into another text, without a report; as a share of
    /// its size.</summary>
    const float Slack = 0.35f;

    /// <summary>Labels that are further apart in the tree than this may lie on different panels, one covering the
    /// other.</summary>
    const int NeighbourLevels = 3;

    /// <summary>How far a text or a control may reach out of the window without a report, in
    /// pixels.</summary>
    const float WindowSlack = 2;

    /// <summary>Returns a line for each fault, with the path to the label or control.</summary>
    public IEnumerable<string> FindFaults()
    {
        var shown = new ScreenReader(ui).Read();
        foreach (var item in shown)
            if (LeavesWindow(item.Object))
                yield return $"{PathOf(item.Object.Get<RectTransform>()!)} leaves the window";

        var labels = shown
            .Where(item => !string.IsNullOrEmpty(item.Text))
            .Select(item => (item.Text, Label: item.Object.Get<Label>()!))
            .ToList();
        foreach (var (index, (text, label)) in labels.Index())
        {
            if (FaultOf(label) is { } fault)
                yield return $"{PathOf(label)}: \"{text}\" {fault}";
            foreach (var other in labels.Skip(index + 1))
                if (other.Text != text && Overlap(label, other.Label) && !IsCoveredBy(label, other.Label))
                    yield return $"{PathOf(label)}: \"{text}\" overlaps \"{other.Text}\"";
        }
    }

    /// <summary>A list may go on beyond the window, and so may what stands in the world, or a pale text that is part of
    /// the background.</summary>
    bool LeavesWindow(SceneObject obj)
    {
        var label = obj.Get<Label>();
        if (label is { Color.A: < 0.5f })
            return false;
        if (label == null && obj.Get<Selectable>() == null)
            return false;
        var rect = obj.Get<RectTransform>()!;
        if (rect.Canvas is not { Mode: not CanvasMode.World } canvas || IsInList(obj))
            return false;
        var area = OnCanvas(rect, label != null ? ReadableArea(label) : rect.Rect);
        var from = canvas.ToScreen(area.Min);
        var to = canvas.ToScreen(area.Max);
        var window = ui.SafeArea.Shrink(-WindowSlack);
        return !window.Contains(from) || !window.Contains(to);
    }

    static bool IsInList(SceneObject obj) => obj.FindAbove<ScrollRect>() != null || obj.FindAbove<Mask>() != null;

    static string? FaultOf(Label label)
    {
        var excess = label.TextArea.Size - label.Rect.Size;
        var slack = label.ShownSize * Slack;
        // A single line may be higher than its rectangle, which then only says where the line's middle lies.
        var isTooLarge = excess.X > slack || label.Lines.Length > 1 && excess.Y > 2 * slack;
        return label switch
        {
            // What has no markup, such as a name or a line of a log, may have any letters and any length.
            { LacksLetters: true, HasMarkup: true } => "has letters that no font has",
            { IsCut: true, HasMarkup: true } => "is cut",
            { BreaksAWord: true } => "is broken within a word",
            { LeavesALetter: true } => "leaves a single letter on its last line",
            _ when isTooLarge => "does not fit",
            _ when label.ShownSize < MathF.Min(SmallestSize, label.Size) => "has shrunk too far",
            _ => null,
        };
    }

    /// <summary>True if the upper label belongs to something else, or lies on an opaque panel of its own.</summary>
    static bool IsCoveredBy(Label lower, Label upper) =>
        !Above(lower).Intersect(Above(upper)).Any()
        || Above(upper).Except(Above(lower)).Any(rect => rect.Object.Get<Box>() is { IsRunning: true, Color.A: 1 });

    static IEnumerable<RectTransform> Above(Label label) => Above(label.Rect);

    static IEnumerable<RectTransform> Above(RectTransform rect)
    {
        for (var i = 0; i < NeighbourLevels && rect.Parent is { Parent: not null } parent; i++)
            yield return rect = parent;
    }

    static bool Overlap(Label label, Label other)
    {
        var first = OnCanvas(label.Rect, ReadableArea(label));
        var second = OnCanvas(other.Rect, ReadableArea(other));
        var shared = Vector2.Min(first.Max, second.Max) - Vector2.Max(first.Min, second.Min);
        return shared is { X: > 0, Y: > 0 };
    }

    static Rect ReadableArea(Label label)
    {
        var slack = new Vector2(0.3f, 1) * label.ShownSize * Slack;
        return Rect.Between(label.TextArea.Min + slack, label.TextArea.Max - slack);
    }

    static Rect OnCanvas(RectTransform rect, Rect area)
    {
        var from = Vector2.Transform(area.Min, rect.Matrix);
        var to = Vector2.Transform(area.Max, rect.Matrix);
        return new Rect(Vector2.Min(from, to), Vector2.Abs(to - from));
    }

    static string PathOf(Label label) => PathOf(label.Rect);

    static string PathOf(RectTransform rect) =>
        string.Join('/', Above(rect).Reverse().Append(rect).Select(above => above.Object.Name));
}
