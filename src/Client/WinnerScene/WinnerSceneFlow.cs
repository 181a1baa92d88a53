/*
 * Steps through the phases kept in the WinnerSceneState singleton, which WinnerSceneFlow creates
 * and which stays idle until it is enabled and the stage is open. The winners are spawned, the
 * flow waits for their skins, then they celebrate for a set time. Once the phase is End,
 * WinnerSceneUiUpdateSystem reads it from the same singleton and tells the HUD.
 */
using Pexa.Common.InterRoundScene;
using Phase = Pexa.Client.WinnerScene.WinnerSceneState.Phase;

namespace Pexa.Client.WinnerScene;

/// <summary>Plays the scene after the last round, in which the winners celebrate on the stage.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class WinnerSceneFlow : InterRoundSceneSystemBase
{
    /// <summary>
    /// Returned by reference, so that assignments change the singleton and not a copy.
    /// </summary>
    ref WinnerSceneState Scene => ref World.Singleton<WinnerSceneState>();

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<WinnerSceneSettingsRepositoryRef>();
        World.Create(new WinnerSceneState());
    }

    protected override void OnUpdate()
    {
        if (!Scene.IsEnabled || !IsStageOpen)
            return;
        // The switch below runs in the same update, so the first update already does the work of
        // Init and ends in Spawn.
        if (Scene.CurrentPhase == Phase.None)
            SwitchPhase(Phase.Init);
        switch (Scene.CurrentPhase)
        {
            case Phase.Init:
                AddAllCloneToClenUpBuffer();
                SwitchPhase(Phase.Spawn);
                break;
            case Phase.Spawn:
                SpawnWinners();
                SwitchPhase(Phase.WaitForSkinLoading);
                break;
            // The guard keeps the flow in this phase until the skins are loaded, so nobody
            // celebrates before that.
            case Phase.WaitForSkinLoading when AllSkinGradesLoaded():
                Celebrate();
                SwitchPhase(Phase.Final);
                break;
            case Phase.Final when IsTimeOver():
                SwitchPhase(Phase.End);
                break;
        }
    }

    void SwitchPhase(Phase phase)
    {
        LogSwitch((int)Scene.CurrentPhase, (int)phase);
        Scene.CurrentPhase = phase;
        // The time restarts with each phase, so IsTimeOver counts from the start of Final and not
        // of the scene.
        Scene.PhaseStartTime = Elapsed;
    }

    void SpawnWinners()
    {
        Log.Info($"[WinnerSceneFlow] {(Scene.IsBlitz ? "Blitz" : "Default")}SpawnCharacters...");
        var result = World.Singleton<RoundResultUpdateSystemState>();
        var lineUp = WinnerLineUp.For(result, Scene.IsBlitz, SpawnPoints.Length);
        // The index in the line-up picks the spawn point, so the order from WinnerLineUp decides
        // who stands where.
        foreach (var (index, player) in lineUp.Index())
            SpawnCharacter(player, index);
    }

    void Celebrate()
    {
        StartPlaying();
        using var commands = World.NewCommands();
        PlayWinnerTaunt(commands);
        CryOut(PlayersOfRound(), 2.1f);
        CryOut(PlayersOfRound().Where(player => player.IsWinner), 5, joy: "voice/laugh");
        foreach (var row in Query<EffectsOnScreenAppear>())
        foreach (var effect in row.Buffer<EffectsOnScreenAppear>())
            commands.SetActive(effect.Entity, true);
        commands.Playback();
    }

    bool IsTimeOver()
    {
        var length = SettingsOf(World.Singleton<WinnerSceneSettingsRepositoryRef>().SettingsRepository).NextStageDelay;
        // A delay of 0 or less keeps the scene in Final. With a delay of 5 and a phase started at
        // 100, the first update at 105 or later ends it.
        return length > 0 && Elapsed - Scene.PhaseStartTime >= length;
    }
}

/// <summary>Reports to the HUD in each frame that the winner scene has ended.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class WinnerSceneUiUpdateSystem : HudFeed<RoundResultUIEventReceiver>
{
    protected override void OnConnected()
    {
        Require<WinnerSceneState>();
        Require<CloneForInterRoundScene>();
    }

    protected override void OnUpdate()
    {
        // Sent again in each update for as long as the phase is End.
        if (World.Singleton<WinnerSceneState>().CurrentPhase == Phase.End)
            Receiver.SendWinnerSceneFinished();
    }
}
