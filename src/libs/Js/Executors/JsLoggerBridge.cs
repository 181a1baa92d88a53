using System.Text;
using Engine.Hosting;
using JSBridge;

namespace JsTools;

/// <summary>Allows scripts to collect lines with <c>clientLog</c> and to write them as one log entry with
/// <c>clientFlush</c>.</summary>
public sealed class JsLoggerBridge(BaseJsExecutor executor)
{
    readonly StringBuilder _clientLogStr = new();

    public void Initialize()
    {
        executor.SetValue("clientLog", ClientLog);
        executor.SetValue("clientFlush", ClientFlush);
        InitializeClientLogString();
        executor.CallFunction("initCallBackAPI", new PrimitiveTypesConverters.StringJsConverter(), ["client"]);
    }

    /// <summary>Adds a line. Values that are not texts are ignored.</summary>
    public void ClientLog(JsValue? log)
    {
        if (log.AsStringOrDefault(null) is { } line)
            _clientLogStr.AppendLine(line);
    }

    public void ClientFlush()
    {
        Log.Info(_clientLogStr.ToString());
        InitializeClientLogString();
    }

    public void InitializeClientLogString() => _clientLogStr.Clear().AppendLine("JS CLIENT LOG OUTPUT : ").AppendLine();
}
