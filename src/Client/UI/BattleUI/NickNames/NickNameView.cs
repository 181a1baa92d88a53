using Engine.Maths;
using Engine.UI;
using Kestro.UI.StateSwitcher;

namespace Pexa.Client.UI.BattleUI;

/// <summary>How a player relates to the local player.</summary>
/// <param name="IsAlly">Whether the player is in the local player's team; only used in matches of teams.</param>
public readonly record struct TeamViewData(bool IsAlly, Color Color, bool IsOwner, bool IsCoop)
{
    const float AlmostZero = 9.9999994e-11f;

    /// <summary>Compares team and colour only. The rest never changes while a plate exists.</summary>
    public bool Equals(TeamViewData other) =>
        IsAlly == other.IsAlly && Vector4.DistanceSquared(Color, other.Color) < AlmostZero;

    public override int GetHashCode() => IsAlly.GetHashCode();
}

/// <summary>Name plate over a hero; a canvas in the world.</summary>
public sealed class NickNameView : SceneBehaviour
{
    const string CoopPlayer = "CoopPlayer";
    const string CoopTeam = "CoopTeam";
    const string CoopEnemy = "CoopEnemy";
    const string SinglePlayer = "SinglePlayer";
    const string SingleEnemy = "SingleEnemy";
    const string YouIndicator = "YouIndicator";

    /// <summary>Metres around that hero's middle that other names leave free, with the pointer over their head.</summary>
    const float ClearOfSubject = 1.5f;

    /// <summary>Who is nearer to the camera than that hero by less than this stands beside them, in metres.</summary>
    const float Beside = 0.5f;

    FixedString64 _lastSetName;
    int _lastTick;
    Engine.Rendering.Camera _camera = null!;
    TeamViewData? _teamViewData;

    public CanvasGroup Fade { get; set; } = null!;
    public StateSwitcher States { get; set; } = null!;
    public Label Title { get; set; } = null!;
    public Label YouText { get; set; } = null!;
    public Graphic[] BackgroundImages { get; set; } = [];
    public Graphic PlayerImage { get; set; } = null!;

    /// <summary>Offset from the hero's feet. It is the same for all, so it has to clear the tallest hat.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Metres for each point of the canvas.</summary>
    public float Scale { get; set; }

    /// <summary>A plate that is nearer to the camera looks no larger than at this distance, in metres.</summary>
    public float Nearest { get; set; }

    public void LookThrough(Engine.Rendering.Camera camera) => _camera = camera;

    public bool UpdateInThisFrame(int tick) => tick == _lastTick;

    public void UpdateView(
        FixedString64 nickName,
        Vector3 position,
        int tick,
        in ClientFlowState state,
        in TeamViewData teamViewData
    )
    {
        var place = position + Offset;
        var away = Vector3.Dot(place - _camera.Position, _camera.Forward);
        var smaller = Nearest > 0 ? Math.Clamp(away / Nearest, 0.1f, 1) : 1;
        Object.World = new LocalTransform(place, _camera.Rotation, Scale * smaller);
        Fade.Alpha = ShareOf(position, place);
        _lastTick = tick;
        if (nickName != _lastSetName)
            Title.Text = (_lastSetName = nickName).Text;
        if (_teamViewData == teamViewData)
            return;
        _teamViewData = teamViewData;
        SetTeamIcons(teamViewData, state);
    }

    /// <summary>Returns how much of a name is seen. It fades as it comes to lie over the hero whom the camera
    /// follows.</summary>
    float ShareOf(Vector3 hero, Vector3 plate)
    {
        if (_camera.Subject is not { } subject)
            return 1;
        var toSubject = subject - _camera.Position;
        var aside = Vector3.Cross((plate - _camera.Position).NormalizeOrZero(), toSubject).Length();
        var behind = Vector3.Distance(hero, _camera.Position) - (toSubject.Length() - Beside);
        return Math.Clamp(Math.Max(aside - ClearOfSubject, behind) * 4, 0, 1);
    }

    void SetTeamIcons(in TeamViewData team, in ClientFlowState state)
    {
        if (team.IsOwner && state.State == State.InterRoundScreen)
            States.SwitchState(YouIndicator);
        else if (team.IsOwner)
        {
            States.SwitchState(team.IsCoop ? CoopPlayer : SinglePlayer);
            if (team.Color != Color.Clear)
                PlayerImage.Color = team.Color;
        }
        else if (team.IsCoop)
        {
            States.SwitchState(team.IsAlly ? CoopTeam : CoopEnemy);
            foreach (var image in BackgroundImages)
                image.Color = team.Color;
        }
        else
            States.SwitchState(SingleEnemy);
    }
}
