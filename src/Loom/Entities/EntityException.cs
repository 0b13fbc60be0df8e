namespace Loom.Entities;

/// <summary>A broken rule of the entity model: the message says what happened, the hint how to avoid it.</summary>
public sealed class EntityException(string message, string? hint = null) : Exception(hint is null ? message : $"{message}\n{hint}");
