using Pexa.Meta.Models.Shop;
using Pexa.Meta.Presenters.Helpers;

namespace Pexa.Meta.Presenters.Shop;

/// <summary>
/// The plate on which all offers of the shop are shown. It has the colours of the offer, and a ring and keys while it
/// is highlighted.
/// </summary>
public sealed class OfferPlate : SceneBehaviour
{
    public Box Ground { get; set; } = null!;
    public Box Frame { get; set; } = null!;
    public Graphic Round { get; set; } = null!;
    public GradientEffect BgGradient { get; set; } = null!;

    /// <summary>Gradient of a sheet within the frame, which only offers with a second gradient have.</summary>
    public GradientEffect MainGradient { get; set; } = null!;
    public ExtendedImage Pattern { get; set; } = null!;
    public SceneObject Selection { get; set; } = null!;
    public HoverDetector HoverDetector { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;
    public Color DefaultColor { get; set; }
    public Color DefaultLight { get; set; }
    public Color DefaultFrame { get; set; }
    public string DefaultPattern { get; set; } = "patterns/card";

    /// <summary>
    /// Applies the colours of an offer. Those that it doesn't set come from the rarity, or else from the template.
    /// </summary>
    public void Paint(ShopOfferVisual? visual, RaritySettings? rarity = null)
    {
        var main = visual?.BgColor ?? rarity?.MainColor ?? DefaultColor;
        var light = visual?.RoundColor ?? rarity?.LightColor ?? DefaultLight;
        var gradient = visual?.BgGradient;
        BindingHelper.BindGradient(BgGradient, gradient);
        MainGradient.SetGradientAndSetActive(visual?.MainGradient);
        Ground.Color = gradient == null ? Color.Lerp(main, light, 0.5f) : Color.White;
        Ground.Bottom = gradient == null ? main : Color.White;
        Round.Color = light.Lighter(0.6f);
        Frame.BorderColor = visual?.Frame ?? DefaultFrame;
        Pattern.LoadSpriteByPath(visual?.Pattern ?? DefaultPattern);
    }

    public void SetHighlight(bool isHighlighted)
    {
        Selection.Active = isHighlighted;
        PromptButtonsSwitcher.Switch(isHighlighted);
    }

    public IDisposable FollowPointer(IHighlightablePresentationModel model) =>
        new CompositeDisposable(
            HoverDetector.OnHoverEnter.Subscribe(_ => model.SetHighlighted(true)),
            HoverDetector.OnHoverExit.Subscribe(_ => model.SetHighlighted(false))
        );
}
