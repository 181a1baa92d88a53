using Engine.Reactive;
using Engine.Tweens;
using Engine.UI;

namespace Pexa.Client.QualificationScene;

/// <summary>Message at the start of the scene: how many players the round had, and how many of them go on.</summary>
public sealed record PlayQualificationTvAnimation(float RemainPlayers, float QualifiedPlayers);

/// <summary>Screen above the stage that counts down from all players to those who go on. A lamp goes out for each
/// player.</summary>
public sealed class QualificationTv : SceneBehaviour
{
    const float PopSeconds = 0.3f;

    PlayQualificationTvAnimation? _players;
    float _age;
    float _sinceChange;
    int _shown = -1;

    public Label Count { get; set; } = null!;
    public Label Goal { get; set; } = null!;

    /// <summary>Parent of the lamps; one image for each possible player.</summary>
    public SceneObject Lamps { get; set; } = null!;
    public Color Lit { get; set; }
    public Color Dark { get; set; }
    public Color Done { get; set; }

    /// <summary>Seconds before the countdown begins, and seconds that it takes.</summary>
    public float Delay { get; set; }
    public float Duration { get; set; } = 1;

    protected override void OnAwake() =>
        MessageBroker
            .Default.Receive<PlayQualificationTvAnimation>()
            .Subscribe(players => _players ??= players)
            .EndWith(this);

    protected override void OnFrame(in FrameTime time)
    {
        if (_players == null)
            return;
        _age += time.Delta;
        _sinceChange += time.Delta;
        var share = Math.Clamp((_age - Delay) / Duration, 0, 1);
        var count = (int)MathF.Ceiling(float.Lerp(_players.RemainPlayers, _players.QualifiedPlayers, share));
        if (count != _shown)
            Show(count, _players);
        Count.Rect.Scale = new Vector3(float.Lerp(1.35f, 1, Ease.OutBack.At(Math.Min(1, _sinceChange / PopSeconds))));
    }

    void Show(int count, PlayQualificationTvAnimation players)
    {
        _shown = count;
        _sinceChange = 0;
        var color = count == (int)players.QualifiedPlayers ? Done : Lit;
        Count.Set(count);
        Count.Color = color;
        Goal.Set((int)players.QualifiedPlayers);
        for (var i = 0; i < Lamps.Children.Count; i++)
        {
            Lamps.Children[i].Active = i < players.RemainPlayers;
            Lamps.Children[i].Get<Image>()!.Color = i < count ? color : Dark;
        }
    }
}
