using System.IO.Enumeration;
using System.Numerics;
using Engine.Scenes;

namespace Engine.UI.Journeys;

/// <summary>An object on the screen that a player can see now.</summary>
/// <param name="Text">Its text without markup, on one line; null where the object is no label.</param>
/// <param name="Position">Its middle, in pixels from the bottom left of the screen.</param>
public readonly record struct ScreenItem(SceneObject Object, string? Text, Vector2 Position);

/// <summary>Reads the screen as a player does: what is shown, and what a pointer would reach.</summary>
public sealed class ScreenReader(UserInterface ui)
{
    const float FaintestAlpha = 0.05f;

    readonly RichText richText = new();
    readonly List<PointerHit> hits = [];

    /// <summary>Returns all that is shown, in drawing order.</summary>
    public List<ScreenItem> Read()
    {
        var items = new List<ScreenItem>();
        foreach (var canvas in ui.Canvases.Where(canvas => canvas.IsRoot).OrderBy(canvas => canvas.SortingOrder))
            Visit(canvas.Object, canvas, 1, [], items);
        return items;
    }

    /// <summary>Finds the labels whose whole text fits the pattern. Case is ignored, and * stands for any
    /// characters.</summary>
    public IEnumerable<ScreenItem> WithText(string pattern) =>
        Read().Where(item => item.Text != null && FileSystemName.MatchesSimpleExpression(pattern, item.Text));

    /// <summary>Finds objects by name or path. In "Shop/Buy", Shop may be anywhere above Buy.</summary>
    public IEnumerable<ScreenItem> Named(string path) => Read().Where(item => HasPath(item.Object, path));

    /// <summary>Tells whether the item, or an object above it, has that name or path.</summary>
    public static bool IsIn(ScreenItem item, string path) => SelfAndAbove(item.Object).Any(obj => HasPath(obj, path));

    /// <summary>Tells whether a press on the item's middle would reach the control that the item belongs to, and that
    /// control would react.</summary>
    public bool CanPress(ScreenItem item)
    {
        ui.Pointers.HitsAt(item.Position, hits);
        if (hits.Count == 0 || !ui.PressGuard.HearsClickAt(item.Position))
            return false;
        var top = hits[0].Object;
        var control =
            Pointers.HandlerOf<IPointerClick>(top)
            ?? Pointers.HandlerOf<IPointerDown>(top)
            ?? Pointers.HandlerOf<IDrag>(top);
        if (control == null || control.Get<Selectable>() is { IsInteractable: false })
            return false;
        var isPartOfControl = SelfAndAbove(item.Object).Contains(control);
        var holdsControl = SelfAndAbove(control).Contains(item.Object);
        // A card's caption often lies beside the invisible button that covers the card.
        var isOnSameCard =
            item.Text != null
            && control.Parent?.Get<Canvas>() == null
            && SelfAndAbove(item.Object).Take(4).Contains(control.Parent);
        return isPartOfControl || holdsControl || isOnSameCard;
    }

    /// <summary>Returns all controls that are shown, whether or not a click would reach them now.</summary>
    public IEnumerable<ScreenItem> Controls() =>
        Read().Where(item => Pointers.HandlerOf<IPointerClick>(item.Object) == item.Object);

    /// <summary>Lists what can be read and pressed, for the author of a script.</summary>
    public string Describe()
    {
        var texts = Read().Where(item => !string.IsNullOrEmpty(item.Text)).Select(item => $"\"{item.Text}\"");
        var controls = Controls().Where(CanPress).Select(item => $"{item.Object.Parent?.Name}/{item.Object.Name}");
        return $"To read: {Tally(texts)}\nTo press: {Tally(controls)}";

        static string Tally(IEnumerable<string> names) =>
            string.Join(
                ", ",
                names
                    .CountBy(name => name)
                    .Select(entry => entry.Value == 1 ? entry.Key : $"{entry.Key} x{entry.Value}")
            );
    }

    void Visit(SceneObject obj, Canvas root, float alpha, RectTransform[] masks, List<ScreenItem> items)
    {
        if (!obj.Active || obj.Get<RectTransform>() is not { } rect || obj.Get<Canvas>() is { IsRunning: false })
            return;
        if (obj.Get<CanvasGroup>() is { IsRunning: true } group)
            alpha = group.IgnoresParents ? group.Alpha : alpha * group.Alpha;
        if (obj.Get<Mask>() is { IsRunning: true })
            masks = [.. masks, rect];

        var position = root.ToScreen(Vector2.Transform(rect.Rect.Center, rect.Matrix));
        var isShown = alpha > FaintestAlpha && MathF.Abs(rect.Matrix.GetDeterminant()) > 1e-4f;
        if (isShown && ui.SafeArea.Contains(position) && masks.All(mask => mask.ContainsScreen(position)))
            items.Add(new ScreenItem(obj, TextOf(obj), position));
        foreach (var child in obj.Children)
            Visit(child, root, alpha, masks, items);
    }

    string? TextOf(SceneObject obj)
    {
        if (obj.Get<Label>() is not { IsRunning: true, Color.A: > FaintestAlpha } label)
            return null;
        richText.Read(label.Text, label.HasMarkup, label.Size, label.Weight);
        // A picture within the text is stored as the placeholder character U+FFFC.
        var words = richText
            .Letters.ToString()
            .Replace('\uFFFC', ' ')
            .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        return string.Join(' ', words);
    }

    static bool HasPath(SceneObject obj, string path)
    {
        var names = path.Split('/');
        if (!FileSystemName.MatchesSimpleExpression(names[^1], obj.Name))
            return false;
        var next = names.Length - 2;
        for (var above = obj.Parent; above != null && next >= 0; above = above.Parent)
            if (FileSystemName.MatchesSimpleExpression(names[next], above.Name))
                next--;
        return next < 0;
    }

    static IEnumerable<SceneObject> SelfAndAbove(SceneObject? obj)
    {
        for (; obj != null; obj = obj.Parent)
            yield return obj;
    }
}
