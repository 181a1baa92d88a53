namespace Pexa.Meta.Presenters.Hud;

/// <summary>
/// Arranges the parts of a row side by side, and fits the row's width to them. Inactive parts take up no space.
/// </summary>
public sealed class LeaderboardPlayerHorizontalLayoutGroup : SceneBehaviour
{
    public RectTransform Container { get; set; } = null!;
    public Element[] Elements { get; set; } = [];
    public float LeftOffset { get; set; }
    public float Space { get; set; }

    public void Refresh()
    {
        var x = LeftOffset;
        foreach (var element in Elements)
        {
            if (!element.Rect.Object.Active)
                continue;
            element.Rect.AnchoredPosition = element.Rect.AnchoredPosition with { X = x };
            x += element.Text?.PreferredWidth ?? element.Rect.Size.X;
            if (element != Elements[^1])
                x += Space;
        }
        Container.SizeDelta = Container.SizeDelta with { X = x };
    }

    public sealed class Element : IOwnedData
    {
        public RectTransform Rect { get; set; } = null!;

        /// <summary>If it is set, the part is as wide as this text.</summary>
        public Label? Text { get; set; }
    }
}
