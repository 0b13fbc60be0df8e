namespace System.Runtime.CompilerServices;

// Records need it, and the framework that generators are built for does not have it
internal static class IsExternalInit;
