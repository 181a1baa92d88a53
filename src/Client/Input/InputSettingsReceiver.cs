/*
 * Passes the controls on in two steps: SetDependency stores them in a scene object, and
 * InitializePexaInputControlsSystem takes them from there into a singleton. The system looks for
 * the receiver only in OnCreate, so SetDependency must have run before.
 */
using Engine.Cameras;

namespace Pexa.Client.Input;

/// <summary>Hands the program's input controls from the scene to the world of a match.</summary>
public sealed class InputSettingsReceiver : SceneBehaviour
{
    public PexaInputControls InputControls { get; private set; } = null!;
    public CameraInputProvider CameraRigInputProvider { get; private set; } = null!;

    public void SetDependency(PexaInputControls controls, CameraInputProvider cameraRigInputProvider)
    {
        InputControls = controls;
        CameraRigInputProvider = cameraRigInputProvider;
    }
}

/// <summary>Singleton with the input controls of the program.</summary>
public struct PexaInputControlsHolder : IComponent
{
    public PexaInputControls InputControls;
}

[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class InitializePexaInputControlsSystem : SystemBase
{
    protected override void OnCreate()
    {
        // All the work is done in OnCreate, so no updates are needed. Without a receiver the
        // method ends before the singleton is created.
        Enabled = false;
        if (World.FindSceneObject<InputSettingsReceiver>() is not { } receiver)
            return;
        receiver.CameraRigInputProvider.XYAxis = receiver.InputControls.Movement.FreeLook;
        World.Create(new PexaInputControlsHolder { InputControls = receiver.InputControls });
    }

    protected override void OnUpdate() { }
}
