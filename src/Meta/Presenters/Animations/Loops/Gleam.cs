namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Lets a light run over a graphic every few seconds. It draws the eye, so a screen should have only one.
/// </summary>
public sealed class Gleam : SceneBehaviour
{
    const float SweepSeconds = 0.7f;
    static readonly ShaderProperty Position = "_Gleam_Position";

    Material? _material;

    public Graphic Graphic { get; set; } = null!;
    public float Period { get; set; } = 3.5f;

    protected override void OnEnabled()
    {
        Graphic.Material = _material = new Material(nameof(Gleam), Shaders.Gleam);
        _material.SetFloat(Position, -1);
        _material.SetFloat("_Gleam_Width", 0.12f);
        _material.SetFloat("_Gleam_Strength", 0.55f);
    }

    protected override void OnDisabled() => Graphic.Material = null;

    protected override void OnFrame(in FrameTime time)
    {
        var share = (float)(time.UnscaledElapsed % Period) / SweepSeconds;
        _material!.SetFloat(Position, float.Lerp(-0.5f, 1.5f, MathF.Min(share, 1)));
    }
}
