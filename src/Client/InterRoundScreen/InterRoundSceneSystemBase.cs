using Engine.Animation;
using Pexa.Common.Animation;
using Pexa.Common.Character.Taunts;
using Pexa.Common.InterRoundScene;
using Pexa.Common.LevelManagement;
using Pexa.Common.Spawn.Components;
using Pexa.Common.Utils;

namespace Pexa.Client.InterRoundScreen;

/// <summary>What the scene between two rounds and the scene after the last have in common: heroes are put on the stage, dressed,
/// and made to celebrate. All of it goes with the level.</summary>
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

    /// <summary>For each hero on the stage, an entity that stands for its player: the real one links to the hero of the round.</summary>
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

    /// <summary>Those of the current theme, or else the first.</summary>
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

    /// <summary>Puts a player's hero on the stage; null when the level has no such spot.</summary>
    protected Entity SpawnCharacter(in RoundResultPlayerModel player, int spot)
    {
        if (spot >= SpawnPoints.Length)
        {
            Log.Error("Not enough spawn points for all players");
            return Entity.Null;
        }
        var place = new LocalTransform(SpawnPoints[spot].Position, SpawnPoints[spot].Rotation);
        var character = World.Instantiate(World.Singleton<BaseCharacterLink>().QualificationBaseCharacter);
        World.Set(character, KnownSkin(player.Skin));
        World.Set(character, place);
        World.Set(character, new LocalToWorld(place.ToMatrix()));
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
        Log.Info($"[{GetType().Name}] Spawn character at position {place.Position} with skin id {player.Skin.Id}");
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

    /// <summary>The scene waits for every body, so a skin that this client does not have is replaced by the first that it has.</summary>
    Skin KnownSkin(in Skin skin)
    {
        var skins = World.Singleton<CharacterSkinReferenceMapBlob>();
        return skin.Grade < skins[skin.Id].SkinGradesCount ? skin : new Skin { Id = skins.Blob.Keys.Min() };
    }

    void EndWithLevel(Entity entity) =>
        World
            .AddBuffer<CleanUpBuffer>(World.Singleton<LoadLevelSystemData>().SceneEntity)
            .Add(new CleanUpBuffer { Entity = entity });
}
