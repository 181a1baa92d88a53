using Engine.Maths;
using Pexa.Common.Character.Skins;
using Pexa.Common.GameRule.Race;
using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;

namespace Pexa.Client.GameRule.ScoreLeaderIndication;

/// <summary>Creates a leader mark for each seat of a team. It checks each frame, because a level may have larger teams
/// than the last one.</summary>
[InGroup<InitializationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class ScoreLeaderIndicatorCreateSystem : SystemBase
{
    RenderMesh? _mesh;

    protected override void OnCreate()
    {
        Require<ScoreLeaderViewSingletonStorage>();
        var leaders = World.Create(
            new ScoreLeaderIndicatorSingleton { LastTeamId = ScoreLeaderIndicatorSingleton.Nobody }
        );
        World.AddBuffer<ScoreLeaderIndicatorsBuffer>(leaders);
    }

    protected override void OnUpdate()
    {
        var view = World.Singleton<ScoreLeaderViewSingletonStorage>();
        var marks = World.SingletonBuffer<ScoreLeaderIndicatorsBuffer>();
        var seats = World.TrySingleton(out CoopSettings coop) ? coop.TeamSize : 1;
        while (view.ShowLeaderIndicator && marks.Length < seats)
        {
            _mesh ??= BuildMesh(view);
            var mark = World.Create(new ScoreLeaderIndicator());
            World.Add(mark, LocalTransform.Identity);
            World.Add<LocalToWorld>(mark);
            World.Add(mark, _mesh.Value);
            World.Add<HeldBySubjectProperty>(mark);
            World.SetEnabled<RenderMesh>(mark, false);
            marks.Add(new ScoreLeaderIndicatorsBuffer { Indicator = mark });
        }
    }

    static RenderMesh BuildMesh(ScoreLeaderViewSingletonStorage view)
    {
        var material = new Material("leader", Shaders.Hero);
        material.SetFloat(Shaders.Glow, view.Glow);
        return new RenderMesh(view.Look.BuildMesh("leader", view.Look.BuildSkeleton()), material);
    }
}

/// <summary>Chooses the leading team: by checkpoints in a race, else by points. Of equal teams the first leads, and keeps
/// the lead until another team is ahead.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ScoreLeaderIndicatorUpdateCharacterSystem : SystemBase
{
    /// <summary>Seconds for which a change must last until the player hears of it. At a start the crown flies to and
    /// fro.</summary>
    const double Settles = 0.5;

    bool _leads;
    double _sure;

    protected override void OnCreate()
    {
        Require<ScoreLeaderIndicator>();
        Require<WinConditionsData>();
    }

    protected override void OnUpdate()
    {
        ref var leader = ref World.Singleton<ScoreLeaderIndicatorSingleton>().LastTeamId;
        leader = ChooseLeader(leader);
        var members = default(DynamicBuffer<TeamMember>);
        foreach (var team in World.Query<Identity, TeamMember>())
            if (team.Get<Identity>().ID == leader)
                members = team.Buffer<TeamMember>();
        Bind(members);
        Tell(leader);
    }

    /// <summary>Tells the player by a sound when the crown comes to their team, and when somebody takes it away. Whoever plays
    /// alone takes no lead. Once the round is over, the crown only passes on because others have qualified.</summary>
    void Tell(int leader)
    {
        var player = World.Query<PlayerTag, TeamLink, OwnedLocally>().First;
        var canPlay = World.TryGet(player, out TeamLink own) && TeamCanPlay(World.TryBuffer<TeamMember>(own.Team));
        var isRound = World.TrySingleton(out GameFlowData flow) && flow.CurrentState == GameFlowState.Play;
        var hasRivals = World.Query<Identity, TeamMember>().Count > 1;
        if (leader == ScoreLeaderIndicatorSingleton.Nobody)
            _leads = false;
        var leads = canPlay && World.Get<Identity>(own.Team).ID == leader;
        if (leads == _leads || !canPlay || !isRound || !hasRivals)
            _sure = Elapsed + Settles;
        if (Elapsed < _sure || !World.TrySingleton(out SoundServiceSingletonStorage sounds))
            return;
        _leads = leads;
        sounds.Service.Mixer.Play(leads ? "match/ahead" : "match/behind");
    }

    int ChooseLeader(int leader)
    {
        var isRace = World.Singleton<WinConditionsData>().WinConditions.HaveCondition(WinConditionType.Race);
        var hasAnyScored = false;
        foreach (var team in World.Query<Identity, TeamMember>())
        {
            var id = team.Get<Identity>().ID;
            var score = ScoreOf(id, isRace);
            if (score <= 0 || !TeamCanPlay(team.Buffer<TeamMember>()))
                continue;
            hasAnyScored = true;
            if (score > ScoreOf(leader, isRace))
                leader = id;
        }
        return hasAnyScored ? leader : ScoreLeaderIndicatorSingleton.Nobody;
    }

    int ScoreOf(int team, bool isRace)
    {
        if (isRace)
        {
            var race = World.TryBuffer<RaceStorageComponent>(World.SingletonEntity<RaceStorageComponent>());
            return (uint)team < (uint)race.Length ? race[team].PointIndex : 0;
        }
        var scores = World.TryBuffer<ScoreStorageComponent>(World.SingletonEntity<ScoreStorageComponent>());
        return (uint)team < (uint)scores.Length ? scores[team].score : 0;
    }

    bool TeamCanPlay(DynamicBuffer<TeamMember> members)
    {
        foreach (var member in members)
            if (
                World.TryGet(member.Player, out WinnerTag winner) && World.TryGet(member.Player, out DroppedTag dropped)
            )
                return !winner.IsWinner && !dropped.IsDropped;
        return false;
    }

    void Bind(DynamicBuffer<TeamMember> members)
    {
        var marks = World.SingletonBuffer<ScoreLeaderIndicatorsBuffer>();
        for (var i = 0; i < marks.Length; i++)
        {
            World.TryGet(i < members.Length ? members[i].Player : Entity.Null, out CharacterLink link);
            World.Get<ScoreLeaderIndicator>(marks[i].Indicator).Character = link.CharacterEntity;
        }
    }
}

/// <summary>Moves the leader marks above their heroes and turns them to the camera. When no hero of the leading team is
/// left, no team leads.</summary>
[InGroup<PresentationGroup>]
[After<ScoreLeaderIndicatorUpdateCharacterSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class ScoreLeaderIndicatorMotionSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<ScoreLeaderIndicator>();
        Require<CamerasListRef>();
    }

    protected override void OnUpdate()
    {
        var view = World.Singleton<ScoreLeaderViewSingletonStorage>();
        var eye = World.Singleton<CamerasListRef>().CamerasList.Brain.OutputCamera.Position;
        var bobbing = new LocalTransform(
            Vector3.UnitY * (view.MoveAmplitude * (float)Math.Sin(view.MoveSpeed * Elapsed)),
            Euler.Yaw(view.RotationAmplitude * Euler.ToRadians * (float)Math.Sin(view.RotationSpeed * Elapsed))
        );
        var isAnyShown = false;
        foreach (var row in Query<ScoreLeaderIndicator>())
        {
            var wasShown = row.IsEnabled<RenderMesh>();
            var hero = row.Get<ScoreLeaderIndicator>().Character;
            var isShown = World.TryGet(hero, out LocalToWorld place);
            row.SetEnabled<RenderMesh>(isShown);
            isAnyShown |= isShown;
            if (!isShown)
                continue;
            // The crown hangs a little nearer to the camera than its hero, and would be seen through like a wall.
            row.Get<HeldBySubjectProperty>().Value = World.IsEnabled<CameraFollowsMe>(hero) ? 1 : 0;
            ref var transform = ref row.Get<LocalTransform>();
            var share =
                wasShown && !view.MoveIndicatorImmediately ? Math.Clamp(view.IndicatorMoveCoeff * DeltaTime, 0, 1) : 1;
            transform.Position = Vector3.Lerp(
                transform.Position,
                place.Position + view.IndicatorTransformOffset,
                share
            );
            transform.Scale = view.IndicatorScale;
            var toEye = view.IgnoreYAxisWhileCameraLook
                ? (eye - transform.Position) with
                {
                    Y = 0,
                }
                : eye - transform.Position;
            if (toEye.LengthSquared() > 0.01f)
                transform.Rotation = Rotations.Look(Vector3.Normalize(toEye), Vector3.UnitY);
            row.Get<LocalToWorld>().Value = transform.Apply(bobbing).ToMatrix();
        }
        if (!isAnyShown)
            World.Singleton<ScoreLeaderIndicatorSingleton>().LastTeamId = ScoreLeaderIndicatorSingleton.Nobody;
    }
}
