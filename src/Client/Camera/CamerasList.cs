using Engine.Cameras;
using Pexa.Common.LevelManagement.Bounds;

namespace Pexa.Client.Camera;

/// <summary>The cameras of a match and its listener; one a scene.</summary>
public sealed class CamerasList : SceneBehaviour
{
    readonly List<RigCamera> _bindTo = [];

    /// <summary>The rig cameras that film the hero.</summary>
    public IReadOnlyList<RigCamera> BindTo => _bindTo;
    public CameraBrain Brain { get; private set; } = null!;
    public PexaStudioListener StudioListener { get; private set; } = null!;

    public void Set(CameraBrain brain, PexaStudioListener listener, params ReadOnlySpan<RigCamera> bindTo)
    {
        Brain = brain;
        StudioListener = listener;
        _bindTo.AddRange(bindTo);
        Brain.Cameras.AddRange(bindTo);
    }
}

/// <summary>Leads from the world of a match to its cameras.</summary>
public struct CamerasListRef : IComponent
{
    public CamerasList CamerasList;
}

/// <summary>On every character: the objects that the cameras follow and look at, once it was filmed.</summary>
public struct CameraTargetComponent : IComponent
{
    public CamerasList? CamerasList;
    public SceneObject? CameraRigFollowTarget;
    public SceneObject? CameraRigLookAtTarget;
}

/// <summary>On for the one character that the camera follows.</summary>
public struct CameraFollowsMe : IComponent, IEnableable;

/// <summary>On for the one character that the camera looks at.</summary>
public struct CameraIsLookingAtMe : IComponent, IEnableable;

public struct MainCameraState : IComponent
{
    public bool IsCameraRigEnabled;
}

/// <summary>Degrees, while the rig is on.</summary>
public struct DefaultCameraFov : IComponent
{
    public float Value;
}

/// <summary>What the output camera was last given.</summary>
public struct CurrentFov : IComponent
{
    public float Value;
}

[InGroup<InitializationGroup>(First = true)]
[RunsIn(WorldKind.Client)]
public sealed class InitializeCameraListRef : SystemBase
{
    protected override void OnCreate()
    {
        Enabled = false;
        if (World.FindSceneObject<CamerasList>() is not { } cameras)
            return;
        World.Create(new CamerasListRef { CamerasList = cameras });
        World.Create(new DefaultCameraFov { Value = cameras.Brain.FieldOfView });
        World.Create(new CurrentFov { Value = cameras.Brain.FieldOfView });
        World.Create(new CameraShakeIntensityComponent { Multiplier = 1 });
    }

    protected override void OnUpdate() { }
}

/// <summary>Gives the template of all characters what only those need who see them, before the first is made.</summary>
[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterCameraPartsSystem : SystemBase
{
    protected override void OnCreate() => Require<PlayerTemplateHolder>();

    protected override void OnUpdate()
    {
        Enabled = false;
        var character = World.Singleton<PlayerTemplateHolder>().CharacterTemplate;
        World.Add<CameraTargetComponent>(character);
        World.Add<CameraFollowsMe>(character);
        World.Add<CameraIsLookingAtMe>(character);
        World.SetEnabled<CameraFollowsMe>(character, false);
        World.SetEnabled<CameraIsLookingAtMe>(character, false);
        World.Add<CharacterCameraShakeParamComponent>(character);
        World.Add<AreaOutlineComponent>(character);
        World.Add<LocalToWorld>(character);
        World.Add(character, new Interpolation { InterpolatePosition = 1, InterpolateRotation = 1 });
    }
}
