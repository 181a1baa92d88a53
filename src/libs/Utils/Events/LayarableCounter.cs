using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Counts the users of a condition, which holds while there is at least one.</summary>
public class LayarableCounter(string creatorName)
{
    protected int _layerCounter;

    public event Action? FirstAddedEvent,
        LastRemovedEvent;

    public bool IsAnyLayerActive => _layerCounter > 0;

    public void AddLayer()
    {
        if (_layerCounter++ == 0)
            FirstAddedEvent.InvokeSafe();
    }

    public void RemoveLayer()
    {
        if (--_layerCounter == 0)
            LastRemovedEvent.InvokeSafe();
        if (_layerCounter >= 0)
            return;
        Log.Error($"More RemoveLayer (Counter: [{_layerCounter}]) called than AddLayer for [{creatorName}]");
        _layerCounter = 0;
    }
}

/// <summary>Counter whose callers provide the actions for the first and the last layer.</summary>
public sealed class LayerableCommand(string creatorName) : LayarableCounter(creatorName)
{
    public static LayerableCommand Create(string creatorName) => new(creatorName);

    public void AddLayer(Action? onFirst)
    {
        AddLayer();
        if (_layerCounter == 1)
            onFirst.InvokeSafe();
    }

    public void RemoveLayer(Action? onLast)
    {
        RemoveLayer();
        if (_layerCounter == 0)
            onLast.InvokeSafe();
    }
}
