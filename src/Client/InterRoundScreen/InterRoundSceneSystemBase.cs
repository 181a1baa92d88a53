using Engine.Animation;
using Pexa.Common.Animation;
using Pexa.Common.Character.Taunts;
using Pexa.Common.InterRoundScene;
using Pexa.Common.LevelManagement;
using Pexa.Common.Spawn.Components;
using Pexa.Common.Utils;

namespace Pexa.Client.InterRoundScreen;

/// <summary>Base of the scene between two rounds and of the scene after the last one. It puts heroes on the stage,
/// dresses them and lets them celebrate. All of its entities are destroyed with the scene's level.</summary>
public abstract class InterRoundSceneSystemBase : SystemBase
{
    protected static readonly ParameterKey Waiting = new("State_QualificationWaiting");
    protected static readonly ParameterKey Dropout = new("State_QualificationDropout");
    protected static readonly ParameterKey Disappear = new("State_QualificationDisappear");
    protected static readonly ParameterKey AnimatedObjectDropout = new(AnimatedObject.Dropout);
    static readonly ParameterKey Taunt = new("State_Taunt");
    static readonly ParameterKey Run = new("State_Run");
    static readonly ParameterKey InGameMenu = new("InGameMenu");
    static readonly ParameterKey OnStage = new("OnStage");
    static readonly ParameterKey ActivateTaunt = new("Activate_Taunt_ForMetaOnly");

    /// <summary>Entities that stand for the players of the heroes on the stage. The real player entities still link to
    /// the heroes of the round.</summary>
    protected Query StandIns { get; private set; } = null!;
    protected NetworkTick Now => World.Singleton<NetworkTime>().ServerTick;
    protected SpawnPoint[] SpawnPoints => World.Singleton<RespawnSystemPreset>().SpawnPointSet.RespawnPoints;
    protected bool IsStageOpen =>
        World.Singleton<InterRoundSceneState>().CurrentPhase >= InterRoundSceneState.Phase.Prepare;

    protected override void OnCreate()
    {
        Require<RoundResultUpdateSystemState>();
        Require<InterRoundSceneState>();
        Require<TauntClipsAnimationsData>();
        Require<TauntClipsData>();
        Require<LoadLevelSystemData>();
        Require<NetworkTime>();
        Require<BaseCharacterLink>();
        Require<RespawnSystemPreset>();
        StandIns = Query().All<CloneForInterRoundScene, CharacterLink, WinnerTag, SocialProfile>();
    }

    /// <summary>Returns the settings of the current theme, or the first ones if the theme has none.</summary>
    protected T SettingsOf<T>(InterRoundSceneSettingsRepository<T> repository)
        where T : IInterRoundSceneSettings =>
        repository.Settings[
            repository.SettingsMap.GetValueOrDefault(World.Singleton<InterRoundSceneState>().CurrentSceneId)
        ];

    protected void LogSwitch(int from, int to) =>
        Log.Info($"[{GetType().Name}] Switch form {from} to {to} start time {Elapsed}");

    protected void StartPlaying() =>
        World.Singleton<InterRoundSceneState>().CurrentPhase = InterRoundSceneState.Phase.Play;

    protected void AddAllCloneToClenUpBuffer()
    {
        using var clones = Query<CloneForInterRoundScene>().Copy();
        foreach (var clone in clones)
            EndWithLevel(clone);
    }

    /// <summary>Puts a player's hero on the stage. Returns null if the level has no spawn point with this
    /// index.</summary>
    protected Entity SpawnCharacter(in RoundResultPlayerModel player, int spawnPointIndex)
    {
        if (spawnPointIndex >= SpawnPoints.Length)
        {
            Log.Error("Not enough spawn points for all players");
            return Entity.Null;
        }
        var transform = new LocalTransform(
            SpawnPoints[spawnPointIndex].Position,
            SpawnPoints[spawnPointIndex].Rotation
        );
        var character = World.Instantiate(World.Singleton<BaseCharacterLink>().QualificationBaseCharacter);
        World.Set(character, SkinOrFallback(player.Skin));
        World.Set(character, transform);
        World.Set(character, new LocalToWorld(transform.ToMatrix()));
        World.Add(character, player.Identity);
        EndWithLevel(character);

        var standIn = World.Create(new Name { Value = player.Name });
        World.Add(standIn, new CharacterLink { CharacterEntity = character });
        World.Add(standIn, player.Identity);
        World.Add(standIn, player.SocialProfile);
        World.Add(standIn, new WinnerTag { IsWinner = player.IsWinner, Tick = player.WinnerTick });
        World.Add<CloneForInterRoundScene>(standIn);
        if (player.IsLocalPlayer)
            World.Add<OwnedLocally>(standIn);
        EndWithLevel(standIn);
        Log.Info($"[{GetType().Name}] Spawn character at position {transform.Position} with skin id {player.Skin.Id}");
        return character;
    }

    protected bool AllSkinGradesLoaded()
    {
        var heroes = World.Query<StageHeroTag, ActualSkinData>();
        foreach (var row in heroes)
            if (row.Get<ActualSkinData>().LoadingStatus != SkinGradeLoadedStatus.GradeLoaded)
                return false;
        Log.Info($"[InterRoundScene] Loaded skins: {heroes.Count} Time: {Elapsed}");
        return true;
    }

    protected void PlayWinnerTaunt(CommandBuffer commands)
    {
        foreach (var row in StandIns)
        {
            var character = row.Get<CharacterLink>().CharacterEntity;
            if (!row.Get<WinnerTag>().IsWinner || !World.Exists(character))
                continue;
            TauntExtensions.PlayTaunt(
                row.Get<SocialProfile>().VictoryTaunt,
                ref World.Get<OverrideAnimationState>(character),
                ref World.Get<CharacterTauntData>(character),
                World.Get<LocalTransform>(character),
                World.Singleton<TauntClipsAnimationsData>(),
                World.Singleton<TauntClipsData>(),
                Now,
                character,
                commands
            );
            var animator = World.Buffer<SetAnimationParameter>(character);
            animator.SetParameterValue(Taunt, true);
            animator.SetParameterValue(Waiting, false);
            animator.SetParameterValue(Dropout, false);
            animator.SetParameterValue(Disappear, false);
            animator.SetParameterValue(Run, false);
            animator.SetParameterValue(InGameMenu, true);
            animator.SetParameterValue(OnStage, true);
            animator.SetTrigger(ActivateTaunt);
            Log.Info("[InterRoundSceneSystem] run winner taunt");
        }
    }

    /// <summary>Returns the players in the order of the result.</summary>
    protected IEnumerable<RoundResultPlayerModel> PlayersOfRound() =>
        World.Singleton<RoundResultUpdateSystemState>().Teams.SelectMany(team => team.Players);

    /// <summary>Lets winners cheer and losers sigh, one after another: first the player's own hero, then a few others, more
    /// softly.</summary>
    /// <param name="delay">Seconds until the first is heard.</param>
    protected void CryOut(IEnumerable<RoundResultPlayerModel> players, float delay, string joy = "voice/cheer")
    {
        const int Most = 4;
        var heard = players
            .OrderByDescending(player => player.IsLocalPlayer)
            .ThenByDescending(player => player.IsWinner)
            .DistinctBy(player => player.Skin.Id)
            .Take(Most);
        foreach (var player in heard)
        {
            World.CryOut(player.Skin, player.IsWinner ? joy : "voice/sigh", player.IsLocalPlayer ? 0.9f : 0.4f, delay);
            delay += player.IsLocalPlayer ? 0.7f : 0.3f;
        }
    }

    /// <summary>Returns the skin, or the first known one if this client doesn't have it. The scene waits until all
    /// heroes are loaded, so each needs a skin.</summary>
    Skin SkinOrFallback(in Skin skin)
    {
        var skins = World.Singleton<CharacterSkinReferenceMapBlob>();
        return skin.Grade < skins[skin.Id].SkinGradesCount ? skin : new Skin { Id = skins.Blob.Keys.Min() };
    }

    void EndWithLevel(Entity entity) =>
        World
            .AddBuffer<CleanUpBuffer>(World.Singleton<LoadLevelSystemData>().SceneEntity)
            .Add(new CleanUpBuffer { Entity = entity });
}
