using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Utils;

/// <summary>Lifecycle events that a scene behaviour passes on to a plain object.</summary>
public interface ISceneBehaviourCoreEvents
{
    void Start();
    void Update();
    void LateUpdate();
    void OnDestroy();
    void OnEnable();
    void OnDisable();
}

/// <summary>Creates the logic of a scene behaviour with the factory that is registered for its type. Without a factory,
/// the behaviour does nothing.</summary>
public class DataLogicBinderComponent : SceneBehaviour
{
    static readonly Dictionary<Type, Func<DataLogicBinderComponent, ISceneBehaviourCoreEvents>> _bindingPairsTypes = [];

    protected ISceneBehaviourCoreEvents? bindedLogic;
    public Dictionary<string, Action>? messageReceivers { get; private set; }

    public static void AddBindingPair(
        Type component,
        Func<DataLogicBinderComponent, ISceneBehaviourCoreEvents> factory
    ) => _bindingPairsTypes[component] = factory;

    public static void ClearBindingPairs() => _bindingPairsTypes.Clear();

    protected override void OnAwake()
    {
        if (!_bindingPairsTypes.TryGetValue(GetType(), out var factory))
            return;
        messageReceivers = [];
        bindedLogic = factory(this);
    }

    protected override void OnStart() => bindedLogic?.Start();

    protected override void OnFrame(in FrameTime time) => bindedLogic?.Update();

    protected override void OnLateFrame(in FrameTime time) => bindedLogic?.LateUpdate();

    protected override void OnDestroyed() => bindedLogic?.OnDestroy();

    protected override void OnEnabled() => bindedLogic?.OnEnable();

    protected override void OnDisabled() => bindedLogic?.OnDisable();
}
