using Engine.Rendering;
using Engine.Scenes;

namespace Pexa;

/// <summary>Colours all shadows by a texture, as long as it is on.</summary>
public sealed class ShadowGradient : SceneBehaviour
{
    static readonly ShaderProperty Keyword = "_KESTRO_SHADOW_GRADIENT", Gradient = "_Kestro_ShadowGradient";

    public Texture? GradientTexture;

    protected override void OnEnabled() => Refresh();
    protected override void OnDisabled() => Refresh();

    void Refresh()
    {
        var on = IsRunning && GradientTexture != null;
        Stage.Picture.Globals.Set(Keyword, on ? 1 : 0);
        if (on) Stage.Picture.GlobalTextures[Gradient] = GradientTexture!;
    }
}
