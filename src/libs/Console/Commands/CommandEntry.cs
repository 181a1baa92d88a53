using System.Reflection;
using Quorl;

namespace Kestro.DevConsole;

/// <summary>A command together with the declarations on its class. The constructor restores the saved values of the
/// command's variables.</summary>
public sealed class CommandEntry
{
    readonly CommandAttribute _declaration;

    public CommandEntry(ConsoleCommand command, PlayerPrefsBase prefs)
    {
        var type = command.GetType();
        _declaration =
            type.GetCustomAttribute<CommandAttribute>()
            ?? throw new ArgumentException($"{type.Name} needs an ExecutableCommand or SettingCommand attribute.");
        Command = command;
        Variables =
        [
            .. from field in type.GetFields()
            where field.IsDefined(typeof(VariableAttribute))
            orderby field.DeclaringType == type, field.MetadataToken
            select new CommandVariable(command, field, prefs),
        ];

        command.InitDefaultVariableValue();
        foreach (var variable in Variables)
            variable.Restore();
        command.OnVariableValueLoaded();
    }

    public ConsoleCommand Command { get; }
    public IReadOnlyList<CommandVariable> Variables { get; }
    public string Path => _declaration.Path;
    public string Description => _declaration.Description;
    public int Order => _declaration.Order;
    public bool IsExecutable => _declaration is ExecutableCommandAttribute;

    /// <summary>First part of the path. For "System/Network/DarkPocket", the category is "System", the group "Network"
    /// and the label "DarkPocket".</summary>
    public string Category => Segments[0];
    public string Group => string.Join(" / ", Segments.Skip(1).SkipLast(1));
    public string Label => Segments[^1];

    string[] Segments => Path.Split('/');

    /// <summary>Fills the drop-downs. This must be called before the variables are shown or set.</summary>
    public void Refresh()
    {
        foreach (var variable in Variables)
            variable.Refresh();
    }

    /// <summary>Runs the command. Returns null if it has run, otherwise one line describing the error, which is logged
    /// as well.</summary>
    public string? Run()
    {
        try
        {
            if (Variables.FirstOrDefault(variable => variable.Problem != null) is { } wrong)
                throw new CommandArgumentException(wrong.Problem!);
            Log.Info($"> {this}");
            Command.Execute();
            return null;
        }
        catch (CommandArgumentException error)
        {
            Log.Warning($"{Path}: {error.Message}");
            return error.Message;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return $"{error.GetType().Name}: {error.Message}";
        }
    }

    public override string ToString() => Path;
}
