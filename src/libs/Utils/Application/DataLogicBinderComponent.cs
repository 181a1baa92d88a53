using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Utils;

/// <summary>What a plain object hears of the life of the scene behaviour that it is bound to.</summary>
public interface ISceneBehaviourCoreEvents
{
    void Start();
    void Update();
    void LateUpdate();
    void OnDestroy();
    void OnEnable();
    void OnDisable();
}

/// <summary>Gives a scene behaviour its logic by the behaviour's type; without a factory for it, nothing
/// happens.</summary>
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
