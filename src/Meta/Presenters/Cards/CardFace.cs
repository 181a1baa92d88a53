namespace Pexa.Meta.Presenters.Cards;

/// <summary>The background that all cards have in common. The rarer a card, the more ornaments it shows.</summary>
public sealed class CardFace : SceneBehaviour
{
    public Box Rim { get; set; } = null!;
    public Box Ground { get; set; } = null!;
    public Graphic Glow { get; set; } = null!;
    public Box Footer { get; set; } = null!;
    public CardBackgroundControl Background { get; set; } = null!;

    /// <summary>One ornament for each rarity from the second up.</summary>
    public SceneObject[] Ornaments { get; set; } = [];

    public void Show(RaritySettings rarity, ICardBackgroundPresentationModel background)
    {
        var hasPrestige = background is IHeroCardBackgroundPresentationModel { Prestige: > 0 };
        Background.SetBinding(background);
        Ground.Rect.Scale = hasPrestige ? Vector3.One : rarity.CardPatternScale;
        Paint(rarity.LightColor, rarity.MainColor);
        foreach (var (index, ornament) in Ornaments.Index())
            ornament.Active = hasPrestige || rarity.RarityId >= index + 2;
    }

    public void Paint(Color light, Color main)
    {
        Rim.Color = light.Lighter(0.45f);
        Rim.Bottom = main;
        Ground.Color = main;
        Ground.Bottom = Color.Lerp(main, light, 0.7f);
        Glow.Color = light.Lighter(0.5f);

        // Squaring a colour makes it deeper without turning it muddy.
        var deep = (Color)((Vector4)main * (Vector4)main);
        Footer.Color = deep.Darker(0.2f);
        Footer.Bottom = deep.Darker(0.45f);
    }
}
