using Engine.Content;

namespace Kestro.DevConsole;

[ExecutableCommand("System/GC")]
public sealed class GCCommand(AssetCatalog assets) : ConsoleCommand
{
    public override void Execute()
    {
        GC.Collect();
        assets.DropUnused().Subscribe();
    }
}

/// <summary>Sets the target frame rate. Zero means as fast as the screen allows.</summary>
[ExecutableCommand("System/Set Target Framerate")]
public sealed class SetTargetFrameRateCommand(RenderSettings? render = null) : ConsoleCommand
{
    [Variable("Value")]
    public int value;

    public override void Execute() => render?.TargetFrameRate = value;
}

/// <summary>Adds a number of items of one kind, where the kinds are the values of an enumeration.</summary>
public abstract class AddValueCommand<T> : ConsoleCommand
    where T : struct, Enum
{
    [Variable("Type", Dropdown = nameof(GetValues))]
    public string selectedValueKey = "";

    [Variable("Count")]
    public int selectedCount;

    Dictionary<string, T> _valuesMapping = [];

    public string[] GetValues()
    {
        _valuesMapping = Enum.GetValues<T>().Order().ToDictionary(value => value.ToString());
        return [.. _valuesMapping.Keys];
    }

    public override void Execute() => AddValue(_valuesMapping[selectedValueKey], selectedCount);

    protected abstract void AddValue(T value, int count);
}
