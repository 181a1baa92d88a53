/*
 * Applies a customization to whichever optional parts the view has. Binding a model runs
 * ApplyCustomization, which does the preview part first and then adds the frame and the
 * decoration.
 */
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows a picture with the frame and the decoration that a player has chosen.</summary>
public sealed class ProfileCustomizationControl : BaseControl<ProfileCustomization>
{
    public ExtendedImage? Image { get; set; }
    public ExtendedImage? AvatarFrame { get; set; }
    public ExtendedImage? Decor { get; set; }
    public GradientEffect? Gradient { get; set; }
    public Sprite? FallbackSprite { get; set; }

    public void ApplyCustomization(ProfileCustomization data)
    {
        ApplyCustomizationPreview(data);
        AvatarFrame?.LoadSpriteByPathOrDisable(data.AvatarFrame);
        Decor?.LoadSpriteByPathOrDisable(data.Decor);
    }

    /// <summary>
    /// Can be called alone, and then leaves AvatarFrame and Decor untouched.
    /// </summary>
    public void ApplyCustomizationPreview(ProfileCustomizationPreview data)
    {
        if (string.IsNullOrEmpty(data.Image))
            Image?.Sprite = FallbackSprite;
        else
            Image?.LoadSpriteByPath(data.Image);
        // Written even when the data has no colour, as the tint of the data shown before would
        // otherwise remain.
        Image?.Color = data.Color ?? Color.White;
        Gradient?.Enabled = data.Gradient != null;
        if (data.Gradient != null)
            Gradient?.SetGradient(data.Gradient);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings) => ApplyCustomization(Model);
}
