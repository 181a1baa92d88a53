using System.Reflection;
using Engine.Cameras;
using Engine.Content;
using Engine.UI;
using Kestro.UI.StateSwitcher;
using Pexa.Common;

namespace Pexa.Client;

/// <summary>Builds the scene objects that the client's systems look for when the world of a match is created.</summary>
public static class CoreMatchScene
{
    /// <summary>Assemblies with the behaviours that views in <c>content/views/match</c> use.</summary>
    public static Assembly[] ViewAssemblies => [typeof(CoreMatchScene).Assembly, typeof(StateSwitcher).Assembly];

    /// <summary>Builds the scene. Name plates and target marks are only added if the scene has a
    /// <see cref="UserInterface"/>.</summary>
    public static void Build(SceneStage stage, PexaInputControls controls)
    {
        NeededMethods.Begin("match");
        var rigObject = stage.Create("CameraRig");
        var rig = rigObject.Add<OrbitCamera>();
        // High and far enough to see the own hero above others in a crowd.
        rig.Rings = [new(5.4f, 3.5f), new(2.55f, 5.75f), new(-0.45f, 3.2f)];
        rig.RestPitch = 24;
        rig.SinceSteered = controls.TurnsView ? 0 : float.PositiveInfinity;
        var input = rigObject.Add<CameraInputProvider>();
        var collider = rigObject.Add<EcsCameraRigCollider>();
        collider.m_CollideAgainst = EngineConstants.Physics.Default | EngineConstants.Physics.Floor;
        collider.m_CameraRadius = 0.25f;
        collider.m_MinimumDistanceFromTarget = 2.5f;
        collider.m_MinimumOcclusionTime = 0.15f;
        collider.m_SmoothingTime = 0.25f;
        collider.m_Damping = 0.9f;
        collider.m_DampingWhenOccluded = 1.1f;

        var camera = stage.Create("MainCamera");
        var cameras = camera.Add<CamerasList>();
        cameras.Set(camera.Add<CameraBrain>(), camera.Add<PexaStudioListener>(), rig);
        camera.Add<DisableCharacterRendererFromCamera>();
        cameras.Brain.Enabled = false;

        var match = stage.Create("Match");
        match.Add<InputSettingsReceiver>().SetDependency(controls, input);
        match.Add<CustomizationSelectedSlotContainer>();
        match.Add<UIClickEventReceiver>();
        AddReceivers(stage.Create("Receivers"));
        if (UserInterface.TryOf(stage.Picture) is { } ui)
            AddViews(stage, ui.Views ?? new ViewLibrary(ui, ViewAssemblies), cameras);
        UseMatchControls(controls);
    }

    static void AddReceivers(SceneObject receivers)
    {
        receivers.Add<GameFlowEventReceiver>();
        receivers.Add<GameScoreUIEventReceiver>();
        receivers.Add<LeaderboardEventReceiver>();
        receivers.Add<RoundResultUIEventReceiver>();
        receivers.Add<PlayerDeathEventReceiver>();
        receivers.Add<PlayerTimersEventReceiver>();
        receivers.Add<EquippedItemInfoEventReceiver>();
        receivers.Add<GameModeUIEventReceiver>();
        receivers.Add<PreloaderEventReceiver>();
        receivers.Add<PreloadAssetEventReceiver>();
        receivers.Add<EmojiEventReceiver>();
        receivers.Add<CustomizationWheelEventReceiver>();
        receivers.Add<BattleInfoEventReceiver>();
        receivers.Add<NetworkStatusEventReceiver>();
        receivers.Add<CrashlyticsCustomKeysUpdateReceiver>();
    }

    static void AddViews(SceneStage stage, ViewLibrary views, CamerasList cameras)
    {
        var plates = stage.Create("NamePlates").Add<NickNameViewProvider>();
        plates.Init(views.Template("match/NamePlate"), cameras.Brain.OutputCamera);
        views.Create("match/TargetMark", stage);
        stage.Create("WorldTexts").Add<WorldTextSource>();
    }

    /// <summary>Adds a corner display with figures about connection and performance, for testers. Call it before the
    /// match starts.</summary>
    public static Canvas AddDiagnostics(SceneStage stage, ViewLibrary views) =>
        views.Create("match/Diagnostics", stage).Get<Canvas>()!;

    static void UseMatchControls(PexaInputControls controls)
    {
        controls.Movement.Enable();
        controls.UI.Enable();
        controls.Inventory.Enable();
        controls.Combat.Enable();
        controls.Debug.Enable();
        controls.Spectator.Enable();
    }
}
