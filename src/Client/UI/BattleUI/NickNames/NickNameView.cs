using Engine.Maths;
using Engine.UI;
using Kestro.UI.StateSwitcher;

namespace Pexa.Client.UI.BattleUI;

/// <summary>How a player relates to the local player.</summary>
/// <param name="IsAlly">Whether the player is in the local player's team; only used in matches of teams.</param>
public readonly record struct TeamViewData(bool IsAlly, Color Color, bool IsOwner, bool IsCoop);

/// <summary>Name plate over a hero; a canvas in the world.</summary>
public sealed class NickNameView : SceneBehaviour
{
    const string CoopPlayer = "CoopPlayer";
    const string CoopTeam = "CoopTeam";
    const string CoopEnemy = "CoopEnemy";
    const string SinglePlayer = "SinglePlayer";
    const string SingleEnemy = "SingleEnemy";
    const string YouIndicator = "YouIndicator";

    FixedString64 _lastSetName;
    int _lastTick;
    Engine.Rendering.Camera _camera = null!;
    (TeamViewData Relation, bool IsBetweenRounds)? _marking;

    public StateSwitcher States { get; set; } = null!;
    public Label Title { get; set; } = null!;
    public Label YouText { get; set; } = null!;
    public Graphic[] BackgroundImages { get; set; } = [];
    public Graphic PlayerImage { get; set; } = null!;

    /// <summary>Offset from the top of the hero's head.</summary>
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
        var isBetweenRounds = state.State is State.InterRoundScreen or State.GameEnd;
        var place = position + Offset;
        var away = Vector3.Dot(place - _camera.Position, _camera.Forward);
        var smaller = Nearest > 0 ? Math.Clamp(away / Nearest, 0.1f, 1) : 1;
        Object.World = new LocalTransform(place, _camera.Rotation, Scale * smaller);
        _lastTick = tick;
        if (nickName != _lastSetName)
            Title.Text = (_lastSetName = nickName).Text;
        if (_marking == (teamViewData, isBetweenRounds))
            return;
        _marking = (teamViewData, isBetweenRounds);
        SetTeamIcons(teamViewData, isBetweenRounds);
    }

    void SetTeamIcons(in TeamViewData team, bool isBetweenRounds)
    {
        if (team.IsOwner && isBetweenRounds)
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
