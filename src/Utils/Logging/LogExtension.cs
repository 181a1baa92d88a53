using Engine.Entities;
using Engine.Hosting;

namespace Pexa.Utils.Logging;

/// <summary>Log lines that begin with the name of their world, so that server and client can be told apart.</summary>
public static class LogExtension
{
    public static void Log(this World world, string message) => Engine.Hosting.Log.Info(Tag(world, message));
    public static void Log(this SystemBase system, string message) => system.World.Log(message);
    public static void Verbose(this SystemBase system, string message) => system.World.Log(message);
    public static void Warning(this SystemBase system, string message) => Engine.Hosting.Log.Warning(Tag(system.World, message));
    public static void Error(this World world, string message) => Engine.Hosting.Log.Error(Tag(world, message));
    public static void Error(this SystemBase system, string message) => system.World.Error(message);

    public static void CLog(this World world, string message, string color) =>
        Engine.Hosting.Log.Info($"<color={color}>{Tag(world, message)}</color>");
    public static void CLogRed(this World world, string message) => world.CLog(message, "red");

    static string Tag(World world, string message) => $"[{world.Name}] {message}";
}
