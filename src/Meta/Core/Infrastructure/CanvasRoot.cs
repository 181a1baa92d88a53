using System.Numerics;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Meta.Infrastructure;

/// <summary>Scales the canvas of its object to the screen. On a wide screen the layout keeps its height, on a narrow
/// one its width.</summary>
public sealed class CanvasRoot : SceneBehaviour
{
    IScreenUtils? _screen;

    /// <summary>The ratio of width to height from which on a screen counts as wide.</summary>
    public float MaxAspect = 16f / 9;
    public bool UpdateCanvasScaler = true;
    public Vector2 PcResolution = new(1280, 720);
    public Vector2 MobileResolution = new(1093, 614);

    public void SetDependency(IScreenUtils? screen = null) => _screen = screen;

    protected override void OnAwake()
    {
        var canvas = Object.GetOrAdd<Canvas>();
        canvas.ReferenceSize = PcResolution;
        _screen
            ?.Platform.Subscribe(isMobile => canvas.ReferenceSize = isMobile ? MobileResolution : PcResolution)
            .EndWith(this);
        if (UpdateCanvasScaler)
            Streams
                .Watch(() => canvas.ScreenSize)
                .Subscribe(size => canvas.Match = size.X / size.Y >= MaxAspect ? 1 : 0)
                .EndWith(this);
    }
}
