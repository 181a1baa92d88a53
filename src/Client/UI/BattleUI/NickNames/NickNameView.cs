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

    const float FadeSeconds = 0.15f;

    /// <summary>Metres around the middle of the followed hero that rivals' names should leave free.</summary>
    const float ClearOfSubject = 0.9f;

    FixedString64 _lastSetName;
    int _lastTick;
    float _distance;

    /// <summary>Area of the name in the picture, in metres at a distance of one metre.</summary>
    Rect _nameArea;
    Engine.Rendering.Camera _camera = null!;
    (TeamViewData Relation, bool IsBetweenRounds)? _marking;

    public CanvasGroup Fade { get; set; } = null!;
    public StateSwitcher States { get; set; } = null!;
    public Label Title { get; set; } = null!;
    public Label YouText { get; set; } = null!;
    public Graphic[] BackgroundImages { get; set; } = [];
    public Graphic PlayerImage { get; set; } = null!;

    /// <summary>Offset from the top of the hero's head.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Metres for each point of the canvas and each metre between camera and plate. This keeps the size of the
    /// plate on the screen.</summary>
    public float ScalePerMetre { get; set; }

    /// <summary>Metres from the camera. Plates in a match keep their size on the screen up to this distance and shrink
    /// beyond. Plates on a stage keep it beyond this distance and grow when nearer.</summary>
    public float FullSizeWithin { get; set; }

    /// <summary>Whether a nearer name overlaps this one. The plate then fades out, so that the nearer name can be
    /// read.</summary>
    public bool IsCovered { get; set; }

    bool IsRivalInPlay => _marking is ({ IsOwner: false } relation, false) && !(relation.IsCoop && relation.IsAlly);

    public bool GivesWayTo(NickNameView other)
    {
        var shared = Vector2.Min(_nameArea.Max, other._nameArea.Max) - Vector2.Max(_nameArea.Min, other._nameArea.Min);
        var isSecond = other._distance < _distance || !other.IsRivalInPlay;
        return IsRivalInPlay && isSecond && shared is { X: > 0, Y: > 0 };
    }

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
        UpdateTransform(position + Offset, isBetweenRounds);
        _lastTick = tick;
        if (nickName != _lastSetName)
            Title.Text = (_lastSetName = nickName).Text;
        if (_marking == (teamViewData, isBetweenRounds))
            return;
        _marking = (teamViewData, isBetweenRounds);
        SetTeamIcons(teamViewData, isBetweenRounds);
    }

    protected override void OnFrame(in FrameTime time) =>
        Fade.Alpha = Math.Clamp(
            Fade.Alpha + (IsCovered || CoversSubject() ? -1 : 1) * time.UnscaledDelta / FadeSeconds,
            0,
            1
        );

    /// <summary>Whether the name overlaps the hero whom the camera follows.</summary>
    bool CoversSubject()
    {
        if (!IsRivalInPlay || _camera.Subject is not { } subject)
            return false;
        var toSubject = subject - _camera.Position;
        var toPlate = Object.World.Position - _camera.Position;
        var distanceAside = Vector3.Cross(toPlate.NormalizeOrZero(), toSubject).Length();
        return distanceAside < ClearOfSubject && toPlate.Length() < toSubject.Length();
    }

    void UpdateTransform(Vector3 position, bool isBetweenRounds)
    {
        var distance = Math.Max(0.01f, Vector3.Dot(position - _camera.Position, _camera.Forward));
        var zoom = MathF.Tan(_camera.FieldOfView * Euler.ToRadians / 2);
        var scale =
            ScalePerMetre
            * zoom
            * (isBetweenRounds ? Math.Max(distance, FullSizeWithin) : Math.Min(distance, FullSizeWithin));
        Object.World = new LocalTransform(position, _camera.Rotation, scale);

        var cameraSpace = Vector3.Transform(position - _camera.Position, Quaternion.Conjugate(_camera.Rotation));
        var size = Title.Object.Active ? Title.TextArea.Size * scale / distance : default;
        _distance = distance;
        _nameArea = new Rect(new Vector2(cameraSpace.X, cameraSpace.Y) / distance - size / 2, size);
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
