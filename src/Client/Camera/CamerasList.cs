using Engine.Cameras;
using Pexa.Common.LevelManagement.Bounds;

namespace Pexa.Client.Camera;

/// <summary>Scene object that holds the cameras of a match and its sound listener. Each match scene has one.</summary>
public sealed class CamerasList : SceneBehaviour
{
    /// <summary>The rig cameras that follow the hero. An array, because walking a list through its interface
    /// allocates.</summary>
    public RigCamera[] BindTo { get; private set; } = [];
    public CameraBrain Brain { get; private set; } = null!;
    public PexaStudioListener StudioListener { get; private set; } = null!;

    public void Set(CameraBrain brain, PexaStudioListener listener, params ReadOnlySpan<RigCamera> bindTo)
    {
        Brain = brain;
        StudioListener = listener;
        BindTo = bindTo.ToArray();
        Brain.Cameras.AddRange(bindTo);
    }
}

/// <summary>Singleton that leads from the world of a match to the cameras of its scene.</summary>
public struct CamerasListRef : IComponent
{
    public CamerasList CamerasList;
}

/// <summary>Part of every character: the scene objects that the cameras follow and look at. They are null until the
/// character is first filmed.</summary>
public struct CameraTargetComponent : IComponent
{
    public CamerasList? CamerasList;
    public SceneObject? CameraRigFollowTarget;
    public SceneObject? CameraRigLookAtTarget;
}

/// <summary>Enabled only on the character that the camera follows.</summary>
public struct CameraFollowsMe : IComponent, IEnableable;

/// <summary>Enabled only on the character that the camera looks at.</summary>
public struct CameraIsLookingAtMe : IComponent, IEnableable;

public struct MainCameraState : IComponent
{
    public bool IsCameraRigEnabled;
}

/// <summary>Singleton with the field of view, in degrees, that the output camera has while the camera rig
/// runs.</summary>
public struct DefaultCameraFov : IComponent
{
    public float Value;
}

/// <summary>Singleton with the field of view, in degrees, that the output camera was last given.</summary>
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

/// <summary>Adds to the character template the components that only clients need, before the first character is made
/// from it.</summary>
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
        World.Add(character, Interpolation.OfNewEntity);
    }
}
