namespace Pexa.Meta.Presenters.Hud;

/// <summary>Sets the parts of a row side by side, and makes the row as wide as they are together. What is off takes no room.</summary>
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

        /// <summary>Where it is given, the part is as wide as its words.</summary>
        public Label? Text { get; set; }
    }
}
