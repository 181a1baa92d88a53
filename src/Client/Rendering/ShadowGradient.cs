/*
 * Publishes an on/off switch and a gradient texture to the global shader values when the component
 * is enabled or disabled; a texture assigned in between has no effect until the next toggle.
 */
namespace Pexa;

/// <summary>Colours all shadows with a texture while it is enabled.</summary>
public sealed class ShadowGradient : SceneBehaviour
{
    public Texture? GradientTexture;

    protected override void OnEnabled() => Refresh();

    protected override void OnDisabled() => Refresh();

    void Refresh()
    {
        var on = IsRunning && GradientTexture != null;
        Stage.Picture.Globals.Set(Shaders.UsesShadowGradient, on ? 1 : 0);
        // When off, only the switch changes and the last texture stays set.
        if (on)
            Stage.Picture.GlobalTextures[Shaders.ShadowGradient] = GradientTexture!;
    }
}
