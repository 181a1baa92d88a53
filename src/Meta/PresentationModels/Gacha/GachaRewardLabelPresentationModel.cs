/*
 * Adapts a reward label from the banner's settings to what the view reads. It holds no state of
 * its own, as each property is computed from the label on access.
 */
using Pexa.Meta.Models.Gacha;

namespace Pexa.Meta.PresentationModels;

/// <summary>The name tag of a prize on the banner's picture, and the figure that stands behind it.</summary>
public interface IGachaRewardLabelPresentationModel : IPoolablePresentationModel
{
    Vector2 Position { get; }
    ILabelModel? TitleLabel { get; }
    ILabelModel? DescriptionLabel { get; }
    Color DescriptionBackground { get; }
    bool IncreasedChances { get; }
    Color GlowColor { get; }
    string? FigurePath { get; }
}

public sealed class GachaRewardLabelPresentationModel(GachaRewardLabelModel label) : IGachaRewardLabelPresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaBannerRewardLabel;
    public Vector2 Position => label.Position;
    public ILabelModel? TitleLabel => label.TitleLabel.ToLabel();
    /// <summary>
    /// Takes just the alias and not the whole label as ToLabel does, because the label's colour is
    /// used for the background.
    /// </summary>
    public ILabelModel? DescriptionLabel =>
        label.DescriptionLabel is { } text ? new LabelModel(text.Alias, isAlias: true) : null;
    /// <summary>
    /// Falls back to the default colour when there is no description, so readers of the property
    /// don't need a null check.
    /// </summary>
    public Color DescriptionBackground => label.DescriptionLabel?.Color ?? default;
    public ILabelModel? SecondDescriptionLabel => label.SecondDescriptionLabel.ToLabel();
    public bool IncreasedChances => label.HighChance;
    public Color GlowColor => label.BgColor;
    public string? FigurePath => label.FigurePath;
}
