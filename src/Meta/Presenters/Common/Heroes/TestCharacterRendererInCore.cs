namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the first hero, for checking that the renderer works within a match.</summary>
public sealed class TestCharacterRendererInCore : SceneBehaviour
{
    ICharacterRenderer _renderer = null!;

    public RawImage Image { get; set; } = null!;

    public void SetDependency(ICharacterRenderer renderer) => _renderer = renderer;

    public void RenderCharacter()
    {
        Image.Texture = _renderer.RenderTexture;
        _renderer.SetActive(true);
        _renderer.SetAndLoadCharacter(default);
    }
}
