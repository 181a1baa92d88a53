using Newtonsoft.Json;

namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>The state machines of content/machines. Each is read and baked when it is first used, and then
/// shared.</summary>
public sealed class MachineLibrary(ContentFolder content, EnumNamesBlob names, int tickRate = 60)
{
    const string Folder = "machines";

    readonly Dictionary<string, LocoStateMachine> _machines = [];

    public LocoStateMachine this[string name]
    {
        get
        {
            if (_machines.TryGetValue(name, out var machine))
                return machine;
            var file = $"{Folder}/{name}.json";
            return _machines[name] = Bake(content.ReadText(file), content.PathOf(file));
        }
    }

    /// <summary>Converter that lets other authored files refer to a machine by name.</summary>
    public JsonConverter Converter => ContentConverters.For(token => this[ContentConverters.Text(token)]);

    /// <summary>Bakes a machine from its text. All errors are reported at once, each with its line.</summary>
    public LocoStateMachine Bake(string text, string file) =>
        new MachineBake(content, names, tickRate, text, file).Bake();
}
