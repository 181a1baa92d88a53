namespace Kestro.Mediator;

/// <summary>A request has ended with a no from outside, such as a server's. That is an answer for its subscriber, and
/// no fault of the program.</summary>
/// <param name="reason">The name of the error code.</param>
public sealed class RequestRefusedException(string? reason) : InvalidOperationException(reason);
