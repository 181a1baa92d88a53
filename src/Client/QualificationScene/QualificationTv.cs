using Engine.Reactive;
using Engine.Tweens;
using Engine.UI;

namespace Pexa.Client.QualificationScene;

/// <summary>Published when the scene begins: how many played the round, and how many of them go on.</summary>
public sealed record PlayQualificationTvAnimation(float RemainPlayers, float QualifiedPlayers);

/// <summary>The screen over the stage. It counts the players down to those who go on, and a lamp goes out for each.</summary>
public sealed class QualificationTv : SceneBehaviour
{
    const float PopSeconds = 0.3f;

    PlayQualificationTvAnimation? _numbers;
    float _age;
    float _sinceChange;
    int _shown = -1;

    public Label Count { get; set; } = null!;
    public Label Goal { get; set; } = null!;

    /// <summary>Holds one image for each player that there may be.</summary>
    public SceneObject Lamps { get; set; } = null!;
    public Color Lit { get; set; }
    public Color Dark { get; set; }
    public Color Done { get; set; }

    /// <summary>Seconds before the count begins, and seconds that it takes.</summary>
    public float Delay { get; set; }
    public float Duration { get; set; } = 1;

    protected override void OnAwake() =>
        MessageBroker
            .Default.Receive<PlayQualificationTvAnimation>()
            .Subscribe(numbers => _numbers ??= numbers)
            .EndWith(this);

    protected override void OnFrame(in FrameTime time)
    {
        if (_numbers == null)
            return;
        _age += time.Delta;
        _sinceChange += time.Delta;
        var share = Math.Clamp((_age - Delay) / Duration, 0, 1);
        var count = (int)MathF.Ceiling(float.Lerp(_numbers.RemainPlayers, _numbers.QualifiedPlayers, share));
        if (count != _shown)
            Show(count, _numbers);
        Count.Rect.Scale = new Vector3(float.Lerp(1.35f, 1, Ease.OutBack.At(Math.Min(1, _sinceChange / PopSeconds))));
    }

    void Show(int count, PlayQualificationTvAnimation numbers)
    {
        _shown = count;
        _sinceChange = 0;
        var color = count == (int)numbers.QualifiedPlayers ? Done : Lit;
        Count.Set(count);
        Count.Color = color;
        Goal.Set((int)numbers.QualifiedPlayers);
        for (var i = 0; i < Lamps.Children.Count; i++)
        {
            Lamps.Children[i].Active = i < numbers.RemainPlayers;
            Lamps.Children[i].Get<Image>()!.Color = i < count ? color : Dark;
        }
    }
}
